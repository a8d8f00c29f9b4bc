#include "app/lobby/pages/back_toolbar.h"

#include "app/base/common_const.h"
#include "app/base/events/balances.h"
#include "app/config/written.h"
#include "app/session/credit_service.h"
#include "app/session/reward_requests.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void BackToolbar::AddListeners() {
  Listen(CtrlMsg::Info_Updated, &BackToolbar::Refresh);
  Listen(ModelMsg::Database_UpdateCredit, &BackToolbar::Refresh);
  Listen(CtrlMsg::EnableBasicInfo, &BackToolbar::Refresh);
  component->btn_back->onClick.Add({this, [] { Raise(CtrlMsg::Module_GiftSwitchChange); }});
  Refresh();
}

void BackToolbar::Refresh() {
  if (!component) return;
  PublishAnchors();
  if (CommonConst::RewardAniStatus()) return;
  const CreditService& player = *CreditService::Instance();
  component->btn_coins->SetText(WriteNumber(player.GetShown(RewardAniType::diamond)));
  component->btn_cash->SetText(WriteBalance(player.GetShown(RewardAniType::cash)));
}

// Flights of rewards end here and not in the top bar, which lies beneath the page.
void BackToolbar::PublishAnchors() {
  RewardAnchors anchors;
  const auto tell = [](const UiButton& pill, Vec2& point, Ref<UiText>& text) {
    if (!pill.IsShown()) return;
    point = UIMgr::Instance()->GetStage().FromDisplay(pill.FindPart("icon")->ToDisplay({}));
    text = dynamic_cast<UiText*>(pill.FindPart("label"));
  };
  tell(*component->btn_coins, anchors.secondPoint, anchors.secondText);
  tell(*component->btn_cash, anchors.thirdPoint, anchors.thirdText);
  Raise(CtrlMsg::SetRewardConst, anchors);
}

}  // namespace velomir
