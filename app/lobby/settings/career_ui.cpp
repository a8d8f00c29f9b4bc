#include "app/lobby/settings/career_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/login.h"
#include "app/base/events/rating.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/statistic_const.h"
#include "framework/media/audio_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr std::tuple kSettingsWays{
    Way{&CareerComponent::btn_statistics, UICtrlMsg_Logic::Ctrl_StatisticsOpen},
    Way{&CareerComponent::btn_rules, UICtrlMsg_Logic::Ctrl_RulesOpen},
    Way{&CareerComponent::btn_rate, UICtrlMsg::C_OpenRateUsUI},
    Way{&CareerComponent::btn_privacy, CtrlMsg::OpenPrivacyNotice}};

// Nobody raises the level yet, so the first one says nothing.
std::string DescribePlayer() {
  const int level = PreferencesMgr::Instance()->level;
  const bool isSignedIn = CommonDataHelper::Instance()->IsPlatformLoggedIn();
  const std::string who = GetText(isSignedIn ? "Player_Signed_In" : "Player_Guest");
  return level > 1 ? GetText("Player_Level", who, level) : who;
}

}  // namespace

void CareerUI::OnBind() {
  Dialog::OnBind();
  CareerComponent& com = Com();
  com.btn_signIn->onClick.Add({this, &CareerUI::OnSignInClick});
  com.btn_mobile->onClick.Add({this, &CareerUI::OnMobileClick});
  com.btn_sound->SetChecked(AudioMgr::Instance()->IsOpenEffect());
  com.btn_music->SetChecked(AudioMgr::Instance()->IsOpenBGM());
  com.btn_sound->onChange.Add({this, &CareerUI::OnSoundChange});
  com.btn_music->onChange.Add({this, &CareerUI::OnMusicChange});
  Doors::Lead(com, kSettingsWays);
  com.btn_rate->onClick.Add(
      {this, [] { ChannelMgr::Instance()->SendEvent(StatisticConst::setting_ui_rate_btn_click); }});
  com.btn_feedback->onClick.Add({this, &CareerUI::OnFeedbackClick});
  com.btn_balance->onClick.Add({this, &CareerUI::OnBalanceClick});
}

void CareerUI::Refresh() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  CareerComponent& com = Com();
  com.text_version->SetText(GetText("Game_Version", Channel::Current().ver()));
  com.text_name->SetText(player.GetPlayerDisplayName());
  com.text_status->SetText(DescribePlayer());
  const std::string& picture = player.GetPersonal().icon;
  com.portrait->SetPicture(CommonDataHelper::GetAvatarUrl(picture));
  com.btn_signIn->SetVisible(player.CanSignIn() && Doors::IsOpen(UICtrlMsg::C_OpenLoginUI));
  com.btn_mobile->SetEnabled(!player.HasBoundPhone());
  com.btn_mobile->SetText(GetText(player.HasBoundPhone() ? "Phone_Added" : "Binding_phone"));
  const bool hasBalance =
      player.IsCashShown() &&
      QmUIToolCtrl::Instance()->HasPage(QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab);
  com.cont_cash->Select(hasBalance ? CareerComponent::Cash::shown : CareerComponent::Cash::none);
}

void CareerUI::OnSignInClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::setting_ui_signin_account_btn_click);
  Raise(UICtrlMsg::C_OpenLoginUI);
}

// The phone asks for the number and checks that it is the player's.
void CareerUI::OnMobileClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::setting_ui_bind_mobile_btn_click);
  Channel::Current().accountKitTokenCheck("");
}

void CareerUI::OnSoundChange() {
  const bool isOn = Com().btn_sound->IsChecked();
  AudioMgr::Instance()->SetOpenEffect(isOn);
  if (isOn) AudioMgr::Instance()->PlayDynamicEffect("ui_ButtonDefault");
}

void CareerUI::OnMusicChange() {
  AudioMgr::Instance()->SetOpenBGM(Com().btn_music->IsChecked());
}

void CareerUI::OnFeedbackClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::setting_ui_feedback_btn_click);
  Channel::Current().feedback("");
}

void CareerUI::OnBalanceClick() {
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab);
}

void CareerUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::OpenSetting, &CareerUICtrl::OpenUI);
}

}  // namespace velomir
