#include "app/lobby/dialogs/congratulate_ui.h"

#include <fmt/format.h>

#include "app/base/events/dialogs.h"
#include "app/base/events/themes.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {
namespace {

struct Prize {
  const char* one;
  const char* many;
};
constexpr Prize kPrizes[] = {{"", ""},
                             {"diamond", "diamonds"},
                             {"second of rocket time", "seconds of rocket time"},
                             {"magic wand", "magic wands"},
                             {"coin", "coins"}};

}  // namespace

void CongratulateUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Highest;
  info.isNeedUIAnimation = info.isNeedUIMask = false;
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
  request_ = args.Or(CongratulateRequest{});
  Com().cont_showStatus->Select(static_cast<int>(request_.kind));
  request_.kind == CongratulateKind::player ? ShowPlayer() : ShowPrize();
  RefreshBackground();
  Com().tra_openProp->Play();
}

void CongratulateUI::ShowPlayer() {
  CommonDataHelper::Instance()->LoadAvatar(*Com().gld_head, request_.iconUrl);
  Com().text_name->SetText(request_.text);
  Com().text_score->SetText(UnitConvertUtil::GroupDigits(request_.number));
}

void CongratulateUI::ShowPrize() {
  const Prize& prize = kPrizes[static_cast<int>(request_.kind)];
  Com().text_content->SetText(fmt::format("You’ve got [color=#FFC642]{}[/color] {}",
                                          UnitConvertUtil::GroupDigits(request_.amount),
                                          request_.amount == 1 ? prize.one : prize.many));
}

void CongratulateUI::RefreshBackground() {
  const int number = std::max(1, PreferencesMgr::Instance()->currentSkinBg % 10000);
  Com().img_bg->SetPicture(fmt::format("Sprite/BackGround/bg_game_{}", number));
}

void CongratulateUI::Claim() {
  Com().btn_claim->SetEnabled(false);
  Com().btn_confirm->SetEnabled(false);
  if (!request_.fly) return CloseNow();
  RewardAniData fly = *request_.fly;
  fly.onDone = {this, &CongratulateUI::CloseNow};
  CommonDataHelper::Instance()->PlayRewardTransition(std::move(fly));
}

void CongratulateUI::CloseNow() {
  CommonDataHelper::Instance()->TryPlayInterstitial();
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Close);
}

void CongratulateUI::OnClose() {
  const Callback<> next = request_.fly ? request_.fly->onDone : request_.onClosed;
  request_ = {};
  next();
}

void CongratulateUI::ShareInvite() {
  PlayerGameData::Instance()->ShareReferralCode();
}

void CongratulateUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, &CongratulateUICtrl::Congratulate);
  Listen(UICtrlMsg_Logic::Ctrl_CongratulateUI_Close, &CongratulateUICtrl::CloseUI);
}

}  // namespace velomir
