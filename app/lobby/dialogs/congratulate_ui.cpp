#include "app/lobby/dialogs/congratulate_ui.h"

#include <fmt/format.h>

#include "app/base/events/dialogs.h"
#include "app/base/events/themes.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/preferences_mgr.h"
#include "app/session/qm_global_ctrl.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void CongratulateUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Highest;
  info.isNeedUIAnimation = info.isNeedUIMask = false;  // it fills the display
}

void CongratulateUI::AddListener() {
  Listen(GamePlayMsg_Logic::GameControlUIEvent_SkinBG, &CongratulateUI::RefreshBackground);
}

void CongratulateUI::OnBind() {
  Com().btn_claim->onClick.Add({this, &CongratulateUI::Claim});
  Com().btn_confirm->onClick.Add({this, &CongratulateUI::Claim});
  Com().btn_share->onClick.Add({this, &CongratulateUI::ShareInvite});
}

void CongratulateUI::OnOpen(const Payload& args) {
  ChannelMgr::Instance()->PreloadInterstitial();  // one may follow
  request_ = args.Or(CongratulateRequest{});
  Com().cont_showStatus->Select(static_cast<int>(request_.kind));
  request_.kind == CongratulateKind::player ? ShowPlayer() : ShowPrize();
  Com().offer->tra_arrive->Play();
  RefreshBackground();
}

void CongratulateUI::RefreshBackground() {
  Com().img_bg->SetPicture(GetBackgroundPicture(PreferencesMgr::Instance()->currentSkinBg));
}

void CongratulateUI::ShowPlayer() {
  CommonDataHelper::Instance()->LoadAvatar(*Com().offer->icon, request_.iconUrl);
  Com().offer->sentence->SetText(request_.text);
  Com().offer->amount->SetText(WriteNumber(request_.number));
}

void CongratulateUI::ShowPrize() {
  constexpr int kProps[] = {0, 2, 3, 4, 1};  // their rows in the table of props
  const std::string amount = request_.kind == CongratulateKind::rocket
                                 ? DateTimeMgr::GetTimeLeftText(request_.amount)
                                 : WriteNumber(request_.amount);
  const int prop = kProps[static_cast<int>(request_.kind)];
  Com().offer->sentence->SetText(GetText(fmt::format("Won_Prize_{}", prop), amount));
  Com().offer->amount->SetText(amount);
}

void CongratulateUI::Claim() {
  Com().btn_claim->SetEnabled(false);
  Com().btn_confirm->SetEnabled(false);
  if (!request_.fly) return CloseNow();
  RewardAniData fly = *request_.fly;
  request_.fly->held.reset();
  fly.onDone = {this, &CongratulateUI::CloseNow};
  Celebrations::PlayRewardTransition(std::move(fly));
}

void CongratulateUI::CloseNow() {
  ChannelMgr::Instance()->TryPlayInterstitial();
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Close);
}

void CongratulateUI::OnClose() {
  const Callback<> next = request_.fly ? request_.fly->onDone : request_.onClosed;
  request_ = {};
  next();
}

void CongratulateUI::ShareInvite() {
  QmGlobalCtrl::Instance()->ShareReferralCode();
}

void CongratulateUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, &CongratulateUICtrl::Congratulate);
  Listen(UICtrlMsg_Logic::Ctrl_CongratulateUI_Close, &CongratulateUICtrl::CloseUI);
}

}  // namespace velomir
