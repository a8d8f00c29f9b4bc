#include "app/boot/start/common_init_ctrl.h"

#include "app/ads/purchases/store_offer.h"
#include "app/base/events/check_in.h"
#include "app/base/events/invite.h"
#include "app/base/events/offline.h"
#include "app/base/events/purchases.h"
#include "app/base/events/raffle.h"
#include "app/base/events/settings.h"
#include "app/base/events/sign_in.h"
#include "app/base/events/start.h"
#include "app/game/table/game_play_world.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/task_progress_data.h"
#include "framework/core/config_mgr.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

const CommonDataHelper& Player() {
  return *CommonDataHelper::Instance();
}

bool IsInvited() {
  return Player().GetPersonal().invited == 1;
}

// Players who could use either offer get them in turn.
bool IsSubscriptionOffered() {
  if (!StartPopupSwitches::subscribeStep || Player().IsVipActive() || !StoreOffer::Read()) return false;
  const bool isOnlyOffer = !StartPopupSwitches::referralCodeStep || IsInvited();
  return isOnlyOffer || PreferencesMgr::Instance()->gameStartCount % 2 == 1;
}

bool IsPrivacyNoticeDue() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  return HasListener(CtrlMsg::OpenPrivacyNotice) && !prefs.isAgreePrivacy && !prefs.isPopPrivacy;
}

bool IsSubscriptionDue() {
  Channel::Current().queryPurchaseHistory();
  return IsSubscriptionOffered();
}

bool IsReferralCodeDue() {
  return !IsInvited() && !IsSubscriptionOffered();
}

bool IsRaffleDue() {
  return Player().IsGiftsSwitchOn() && PreferencesMgr::Instance()->loginGameTodayTimes == 2;
}

struct Popup {
  bool isOn;
  bool (*isDue)();
  CtrlEvent open;
};

constexpr Popup kPopups[] = {
    {StartPopupSwitches::signInStep, [] { return Player().IsSignInDue(); }, CtrlMsg::OpenSignIn},
    {StartPopupSwitches::checkInStep, [] { return Player().IsCheckInDue(); }, CtrlMsg::OpenCheckIn},
    {StartPopupSwitches::offlineStep, [] { return Player().IsOfflineIncomeDue(); }, CtrlMsg::OpenOffline},
    {StartPopupSwitches::subscribeStep, &IsSubscriptionDue, CtrlMsg::OpenSubscribe},
    {StartPopupSwitches::referralCodeStep, &IsReferralCodeDue, CtrlMsg::OpenReferralCode},
    {StartPopupSwitches::raffleStep, &IsRaffleDue, CtrlMsg::OpenRaffle},
};

// The cards lie, in sight, and none has been moved.
bool IsTableFresh() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  return table && table->IsIdle() && !GamePlayWorld::IsCovered() &&
         PlayerGameData::Instance()->GetRoundState() == RoundState::Dealt;
}

// On their first day players are asked for a friend's code at most, and may look at the raffle.
bool IsForToday(CtrlEvent popup) {
  const auto is = [popup](CtrlEvent other) { return popup.number == other.number; };
  return QmGlobalCtrl::Instance()->GetLoginDays() != 1 || is(CtrlMsg::OpenReferralCode) ||
         is(CtrlMsg::OpenRaffle);
}

}  // namespace

void CommonInitCtrl::AddListener() {
  Listen(CtrlMsg::GameStartProcess, &CommonInitCtrl::OnGameStartProcess);
  Listen(CtrlMsg::NextGameStartProcess, &CommonInitCtrl::OnPopupClosed);
  Listen(CtrlMsg::Module_InviteCountChange, &CommonInitCtrl::OnInviteCountChange);
  Listen(CtrlMsg::Game_Start, &CommonInitCtrl::OnGameStart);
}

void CommonInitCtrl::OnGameStartProcess() {
  next_ = 0;
  isAsked_ = false;
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(0.3f, {this, &CommonInitCtrl::Look});
}

void CommonInitCtrl::Look() {
  if (UIMgr::Instance()->GetFrontDialog()) {
    isSeen_ = true;
    return;
  }
  // Some ask the server before they open.
  const bool isComing = isAsked_ && !isSeen_;
  if (!isComing && IsTableFresh()) ShowNext();
}

void CommonInitCtrl::ShowNext() {
  isAsked_ = isSeen_ = false;
  if (IsPrivacyNoticeDue()) {
    isAsked_ = true;
    return Raise(CtrlMsg::OpenPrivacyNotice);
  }
  while (next_ < std::size(kPopups)) {
    const Popup& popup = kPopups[next_++];
    // Nobody would close a pop-up that nobody opens.
    if (!popup.isOn || !HasListener(popup.open) || !IsForToday(popup.open) || !popup.isDue()) continue;
    isAsked_ = true;
    return Raise(popup.open);
  }
  timer_->Dispose();
  timer_ = nullptr;
  Log::Info("游戏启动弹窗流程结束");
  // They lead to the cards.
  PlayerGameData::Instance()->TeachRules();
}

void CommonInitCtrl::OnInviteCountChange(int count) {
  TaskProgressData::Instance()->RaiseCounter("Invite_N_Friends", count);
}

void CommonInitCtrl::OnGameStart() {
  const auto& invite = Player().GetInfoData().invite;
  if (invite) OnInviteCountChange(static_cast<int>(invite->history.size()));
}

}  // namespace velomir
