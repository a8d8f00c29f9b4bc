#include "app/boot/start/common_init_ctrl.h"

#include "app/base/common_const.h"
#include "app/base/events/check_in.h"
#include "app/base/events/invite.h"
#include "app/base/events/offline.h"
#include "app/base/events/purchases.h"
#include "app/base/events/raffle.h"
#include "app/base/events/redeem.h"
#include "app/base/events/settings.h"
#include "app/base/events/sign_in.h"
#include "app/base/events/spin.h"
#include "app/base/events/start.h"
#include "app/game/table/game_play_world.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/player_game_data.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/task_progress_data.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr int kMostPopups = 2;

struct Popup {
  bool isOn;
  bool (*isDue)();
  void (*open)();
  bool isForNewcomers;  // on their first day, too
};

// Where both the subscription and a friend's code can be asked for, they take turns.
bool IsSubscriptionsTurn() {
  using On = StartPopupSwitches;
  if (!On::subscribeStep || !On::referralCodeStep || !Doors::IsOpen(CtrlMsg::OpenReferralCode))
    return On::subscribeStep;
  return Doors::IsOpen(CtrlMsg::OpenSubscribe) && PreferencesMgr::Instance()->gameStartCount % 2 == 1;
}

template<auto event>
constexpr Popup Greeting(bool isOn, bool isForNewcomers = false) {
  return {isOn, [] { return Doors::IsOpen(event); }, [] { Raise(event); }, isForNewcomers};
}

// New players learn the rules first.
bool IsSignInDue() {
  const bool isTaught =
      QmGlobalCtrl::Instance()->GetLoginDays() > 1 || PreferencesMgr::Instance()->playTipCount > 0;
  return isTaught && Doors::IsOpen(CtrlMsg::OpenSignIn);
}

// What is decided or won already comes first.
constexpr Popup kPopups[] = {
    Greeting<CtrlMsg::OpenOrderNews>(true, true),
    Greeting<UICtrlMsg::C_OpenRaffleRewardUI>(StartPopupSwitches::raffleStep, true),
    Greeting<UICtrlMsg_Logic::SpinExtraUI_Open>(true, true),
    {StartPopupSwitches::signInStep, &IsSignInDue, [] { Raise(CtrlMsg::OpenSignIn); }, true},
    Greeting<CtrlMsg::OpenCheckIn>(StartPopupSwitches::checkInStep),
    Greeting<CtrlMsg::OpenOffline>(StartPopupSwitches::offlineStep),
    {StartPopupSwitches::subscribeStep,
     [] { return IsSubscriptionsTurn() && Doors::IsOpen(CtrlMsg::OpenSubscribe); },
     [] { Raise(CtrlMsg::OpenSubscribe); }, false},
    {StartPopupSwitches::referralCodeStep,
     [] { return !IsSubscriptionsTurn() && Doors::IsOpen(CtrlMsg::OpenReferralCode); },
     [] { Raise(CtrlMsg::OpenReferralCode); }, true},
    Greeting<CtrlMsg::OpenRaffle>(StartPopupSwitches::raffleStep, true)};

bool IsPrivacyNoticeDue() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  return HasListener(CtrlMsg::OpenPrivacyNotice) && !prefs.isAgreePrivacy && !prefs.isPopPrivacy;
}

// The cards lie, in sight, and none has been moved.
bool IsTableFresh() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  return table && table->IsIdle() && !GamePlayWorld::IsCovered() &&
         PlayerGameData::Instance()->GetRoundState() == RoundState::Dealt;
}

// On up to three days, when a start has room for them.
void TeachRules() {
  Preferences& prefs = *PreferencesMgr::Instance();
  if (prefs.playTipShowToday || prefs.playTipCount > 2) return;
  prefs.playTipCount += 1;
  prefs.playTipShowToday = true;
  Raise(UICtrlMsg_Logic::Ctrl_RulesOpen);
}

}  // namespace

void CommonInitCtrl::AddListener() {
  Listen(CtrlMsg::GameStartProcess, &CommonInitCtrl::OnGameStartProcess);
  Listen(CtrlMsg::NextGameStartProcess, &CommonInitCtrl::OnNextGameStartProcess);
  Listen(CtrlMsg::Module_InviteCountChange, &CommonInitCtrl::OnInviteCountChange);
  Listen(CtrlMsg::Game_Start, &CommonInitCtrl::OnGameStart);
}

void CommonInitCtrl::OnGameStartProcess() {
  next_ = count_ = 0;
  isAsked_ = false;
  // So often that the table stays dark while one follows another.
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(0.02f, {this, &CommonInitCtrl::Look});
}

void CommonInitCtrl::Look() {
  if (UIMgr::Instance()->IsMoreToCome()) return;  // the player has asked for it
  if (UIMgr::Instance()->GetFrontDialog()) {
    isSeen_ = true;
    return;
  }
  UIMgr::Instance()->IsAnyLeaving() ? UIMgr::Instance()->WhenGone({this, &CommonInitCtrl::Greet}) : Greet();
}

void CommonInitCtrl::Greet() {
  // Some ask the server before they open.
  const bool isComing = isAsked_ && !isSeen_;
  // A raffle's prize is asked for when its dialog has gone, and is to be seen on its way.
  const bool isPaying = CommonConst::RewardAniStatus() ||
                        (UIMgr::Instance()->IsAnyLeaving() && Doors::IsOpen(UICtrlMsg::C_OpenRaffleRewardUI));
  if (!isComing && !isPaying && IsTableFresh()) ShowNext();
}

void CommonInitCtrl::ShowNext() {
  isAsked_ = isSeen_ = false;
  if (IsPrivacyNoticeDue()) {
    isAsked_ = true;
    ++count_;
    return Raise(CtrlMsg::OpenPrivacyNotice);
  }
  const bool isFirstDay = QmGlobalCtrl::Instance()->GetLoginDays() == 1;
  while (next_ < std::size(kPopups) && count_ < kMostPopups) {
    const Popup& popup = kPopups[next_++];
    if (!popup.isOn || (isFirstDay && !popup.isForNewcomers) || !popup.isDue()) continue;
    isAsked_ = true;
    ++count_;
    popup.open();
    isSeen_ = UIMgr::Instance()->GetFrontDialog();
    return;
  }
  FinishStep();
}

void CommonInitCtrl::FinishStep() {
  timer_->Dispose();
  timer_ = nullptr;
  LogUtil::Log("游戏启动弹窗流程结束");
  // They lead to the cards. A new day may also greet a player who has long been playing.
  if (!std::exchange(hasStarted_, true) && count_ < kMostPopups) TeachRules();
  Raise(CtrlMsg::GameStartProcessFinish);
}

void CommonInitCtrl::OnInviteCountChange(int count) {
  TaskProgressData::Instance()->RaiseCounter("Invite_N_Friends", count);
}

void CommonInitCtrl::OnGameStart() {
  const auto& invite = CommonDataHelper::Instance()->GetInfoData().invite;
  if (invite) OnInviteCountChange(static_cast<int>(invite->history.size()));
}

}  // namespace velomir
