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
#include "app/config/text.h"
#include "app/lobby/home/main_ui_model.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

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
  MainCom& com = Com();
  com.btn_play->onClick.Add({this, &MainUI::OnPlayClick});
  com.btn_threeCards->onClick.Add({this, [this] { OnModeClick(GameMode::ThirCards); }});
  com.btn_relaxed->onClick.Add({this, [this] { OnModeClick(GameMode::Multi); }});
  Lead(*com.btn_dailyChallenge, UICtrlMsg_Logic::Ctrl_DailyChallengeOpen);
  Lead(*com.btn_activity, UICtrlMsg::ActivityUI_Open);
  Lead(*com.btn_wakeUp, UICtrlMsg::C_OpenWakeUpUI);
  Lead(*com.btn_offers, UICtrlMsg_Logic::OffWallUI_Open);
  Lead(*com.btn_task, UICtrlMsg::C_OpenTaskAchievementUI);
  Lead(*com.btn_ranking, UICtrlMsg_Logic::Ctrl_RankUI_Open);
  Lead(*com.btn_themes, UICtrlMsg_Logic::Ctrl_ThemesOpen);
  Lead(*com.btn_spin, UICtrlMsg_Logic::Ctrl_SpinOpen);
  Lead(*com.btn_raffle, UICtrlMsg::C_OpenRaffleUI);
  com.btn_invite->onClick.Add({this, &MainUI::OnInviteClick});
  com.btn_subscribe->onClick.Add({this, &MainUI::OnSubscribeClick});
  com.btn_redeem->onClick.Add({this, &MainUI::OnRedeemClick});
  com.btn_cash->onClick.Add({this, [] { Raise(UICtrlMsg::C_TakeHomeCash); }});
}

template<class Event>
void MainUI::Lead(UiObject& button, Event event) {
  button.onClick.Add({this, [event] { Raise(event); }});
  button.SetVisible(HasListener(event));
}

void MainUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &MainUI::Refresh);
  Listen(CtrlMsg::Module_GiftSwitchChange, &MainUI::Refresh);
  Listen(UICtrlMsg_Logic::UIEvent_RefreshRedPoint, &MainUI::ShowRedPoints);
  Listen(UICtrlMsg::UpdateUI_HomeCash, &MainUI::ShowCashOffer);
}

// --- What is offered

void MainUI::OnOpen(const Payload&) {
  Refresh();
  ShowCashOffer(0);
  CommonConst::SetOpenBroadcastFunc(true);
  // The balance in the top bar leads to the cash.
  if (CommonDataHelper::Instance()->IsGiftsSwitchOn()) {
    StatisticCtrl::LogPayPalEvent(StatisticConst::Paypal_homepage);
  }
}

// News leave the cards alone.
void MainUI::OnClose() {
  CommonConst::SetOpenBroadcastFunc(false);
}

void MainUI::Refresh() {
  MainCom& com = Com();
  com.btn_invite->SetVisible(HasListener(UICtrlMsg::C_OpenInviteUI));
  com.btn_raffle->SetVisible(Find<MainUIModel>()->IsRaffleOpen());
  com.btn_subscribe->SetVisible(HasListener(UICtrlMsg_Logic::SubscribeUI_Open));
  com.btn_redeem->SetVisible(HasListener(UICtrlMsg::C_OpenRedeemUI) &&
                             CommonDataHelper::Instance()->IsCashShown());
  com.btn_play->SetText(IsPlaying() ? "Continue" : "Play");
  ShowMode(*com.btn_threeCards, GameMode::ThirCards, "icon/three", "Three cards");
  ShowMode(*com.btn_relaxed, GameMode::Multi, "icon/multi", "Relaxed");
  ShowRedPoints();
}

void MainUI::ShowMode(ModeCom& button, GameMode mode, const char* picture, const char* name) {
  const bool isOnTable = Round().gameMode == mode;
  button.SetPicture(isOnTable ? "icon/games" : picture);
  button.SetText(isOnTable ? "Classic" : name);
}

void MainUI::ShowRedPoints() {
  const MainUIModel& waiting = *Find<MainUIModel>();
  MainCom& com = Com();
  com.btn_dailyChallenge->redPoint->Select(waiting.HasDailyReward());
  com.btn_activity->redPoint->Select(waiting.HasCheckIn());
  com.btn_task->redPoint->Select(waiting.HasFinishedTask());
  com.btn_spin->redPoint->Select(waiting.HasSpin());
  com.btn_wakeUp->redPoint->Select(waiting.HasFriendsReward());
  com.btn_raffle->redPoint->Select(waiting.HasRaffleNews());
}

void MainUI::ShowCashOffer(float left) {
  Com().cont_cash->Select(left > 0 ? MainCom::Cash::offered : MainCom::Cash::none);
  if (left > 0) Com().bar_cash->SetValue(left * 100);
}

// --- Rounds

// Whatever lies on the table goes on.
void MainUI::OnPlayClick() {
  Close();
  if (Round().GetRoundState() == RoundState::Over) Round().StartNextRound();
}

void MainUI::OnModeClick(GameMode mode) {
  const GameMode next = Round().gameMode == mode ? GameMode::Common : mode;
  if (!IsPlaying()) return StartRound(next);
  App::ShowAffirmUI({.contentInfo = GetText("Round_Give_Up"),
                     .affirmInfo = GetText("New_Game"),
                     .cancelInfo = GetText("Play_On"),
                     .affirmFunc = {this, [this, next] { StartRound(next); }}});
}

void MainUI::StartRound(GameMode mode) {
  Close();
  Round().StartRound(mode);
  Round().OnGameEntered();
}

// --- Other ways

void MainUI::OnInviteClick() {
  Raise(UICtrlMsg::C_OpenInviteUI);
  ChannelMgr::Instance()->SendEvent(StatisticConst::invite_ui_invite_btn_click);
}

void MainUI::OnSubscribeClick() {
  const bool isVip = CommonDataHelper::Instance()->IsVipActive();
  Raise(isVip ? UICtrlMsg_Logic::SubscribeSuccessUI_Open : UICtrlMsg_Logic::SubscribeUI_Open);
}

void MainUI::OnRedeemClick() {
  CommonDataHelper::Instance()->OpenGiftRedeem();
}

}  // namespace velomir
