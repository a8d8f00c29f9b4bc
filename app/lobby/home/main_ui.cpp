#include "app/lobby/home/main_ui.h"

#include "app/base/common_const.h"
#include "app/base/events/activities.h"
#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/invite.h"
#include "app/base/events/offer_wall.h"
#include "app/base/events/purchases.h"
#include "app/base/events/raffle.h"
#include "app/base/events/ranking.h"
#include "app/base/events/redeem.h"
#include "app/base/events/round.h"
#include "app/base/events/spin.h"
#include "app/base/events/tasks.h"
#include "app/base/events/themes.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "framework/core/app.h"

namespace velomir {
namespace {

constexpr std::tuple kHomeWays{
    Way{&MainComponent::btn_dailyChallenge, UICtrlMsg_Logic::Ctrl_DailyChallengeOpen},
    Way{&MainComponent::btn_activity, UICtrlMsg::ActivityUI_Open},
    Way{&MainComponent::btn_wakeUp, UICtrlMsg::C_OpenWakeUpUI},
    Way{&MainComponent::btn_invite, UICtrlMsg::C_OpenInviteUI},
    Way{&MainComponent::btn_offers, UICtrlMsg_Logic::OffWallUI_Open},
    Way{&MainComponent::btn_raffle, UICtrlMsg::C_OpenRaffleUI},
    Way{&MainComponent::btn_subscribe, UICtrlMsg_Logic::SubscribeUI_Open},
    Way{&MainComponent::btn_task, UICtrlMsg::C_OpenTaskAchievementUI},
    Way{&MainComponent::btn_ranking, UICtrlMsg_Logic::Ctrl_RankUI_Open},
    Way{&MainComponent::btn_themes, UICtrlMsg_Logic::Ctrl_ThemesOpen},
    Way{&MainComponent::btn_spin, UICtrlMsg_Logic::Ctrl_SpinOpen},
    Way{&MainComponent::btn_redeem, UICtrlMsg::C_OpenRedeemUI}};

PlayerGameData& Round() {
  return *PlayerGameData::Instance();
}

bool IsPlaying() {
  return Round().GetRoundState() == RoundState::Played;
}

}  // namespace

void MainUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.isNeedUIAnimation = info.isNeedUIMask = false;
}

void MainUI::OnBind() {
  MainComponent& com = Com();
  com.btn_play->onClick.Add({this, [] { Round().GoToTable(); }});
  com.btn_classic->onClick.Add({this, [this] { OnModeClick(GameMode::Common); }});
  com.btn_threeCards->onClick.Add({this, [this] { OnModeClick(GameMode::ThirCards); }});
  com.btn_relaxed->onClick.Add({this, [this] { OnModeClick(GameMode::Multi); }});
  Doors::Lead(com, kHomeWays);
  com.btn_invite->onClick.Add(
      {this, [] { ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_invite_btn_click); }});
  com.btn_cash->onClick.Add({this, [] { Raise(UICtrlMsg::C_TakeHomeCash); }});
}

Gain MainUI::FindGain() {
  return Doors::FindGain(kHomeWays);
}

void MainUI::AddListener() {
  Listen(GamePlayMsg_Logic::GameControlUIEvent_SkinBG, &MainUI::Refresh);
  Listen(UICtrlMsg::UpdateUI_HomeCash, &MainUI::ShowCashOffer);
  Listen(UICtrlMsg::UpdateUI_GiftSwitch, &MainUI::OnGiftSwitch);
}

// --- What is offered

void MainUI::OnOpen(const Payload&) {
  ShowCashOffer(0);
  CommonConst::SetOpenBroadcastFunc(true);
  OnGiftSwitch(CommonDataHelper::Instance()->IsGiftsSwitchOn());
}

// The balance in the top bar leads to the cash.
void MainUI::OnGiftSwitch(bool isOn) {
  if (isOn) StatisticCtrl::LogPayPalEvent(StatisticConst::Paypal_homepage);
}

// News leave the cards alone.
void MainUI::OnClose() {
  CommonConst::SetOpenBroadcastFunc(false);
}

void MainUI::Refresh() {
  MainComponent& com = Com();
  com.img_bg->SetPicture(GetBackgroundPicture(PreferencesMgr::Instance()->currentSkinBg));
  com.btn_play->SetText(GetText(IsPlaying() ? "Home_Continue" : "Task_Play"));
  com.cont_table->Select(static_cast<int>(Round().gameMode) - 1);
}

void MainUI::ShowCashOffer(float left) {
  using Cash = MainComponent::Cash;
  if (left > 0) {
    Com().cont_cash->Select(Cash::offered);
    Com().bar_cash->SetValue(left * 100);
  } else if (left < 0 || Com().cont_cash->GetPage() == Cash::offered) {
    Com().cont_cash->Select(left < 0 ? Cash::none : Cash::over);
  }
  Com().btn_cash->SetTouch(left > 0 ? Touch::Normal : Touch::None);  // it only fades
}

// --- Rounds

void MainUI::OnModeClick(GameMode mode) {
  if (!IsPlaying()) return StartRound(mode);
  App::ShowAffirmUI({.contentInfo = GetText("Round_Give_Up"),
                     .affirmInfo = GetText("New_Game"),
                     .cancelInfo = GetText("Play_On"),
                     .affirmFunc = {this, [this, mode] { StartRound(mode); }}});
}

void MainUI::StartRound(GameMode mode) {
  Close();
  Raise(UICtrlMsg_Logic::Ctrl_PlayUIOpen);
  Round().StartRound(mode);
  StatisticCtrl::ReportGame();
}

}  // namespace velomir
