#include "app/lobby/start/common_init_ctrl.h"

#include "app/base/events/invite.h"
#include "app/base/events/start.h"
#include "app/config/activity_tables.h"
#include "app/session/common_data_helper.h"
#include "app/session/task_progress_data.h"
#include "framework/core/config_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/platform/channel.h"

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
  if (!StartPopupSwitches::subscribeStep || Player().IsVipActive()) return false;
  const bool isOnlyOffer = !StartPopupSwitches::referralCodeStep || IsInvited();
  return isOnlyOffer || PreferencesMgr::Instance()->gameStartCount % 2 == 1;
}

bool IsCheckInDue() {
  const auto& checkIn = Player().GetInfoData().basic->daily_check_in;
  return checkIn && checkIn->next_time == 0 && checkIn->day < VOModel<CheckInVO>::Instance()->GetCount();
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
    {StartPopupSwitches::checkInStep, &IsCheckInDue, CtrlMsg::OpenCheckIn},
    {StartPopupSwitches::offlineStep, [] { return Player().IsOfflineIncomeDue(); }, CtrlMsg::OpenOffline},
    {StartPopupSwitches::subscribeStep, &IsSubscriptionDue, CtrlMsg::OpenSubscribe},
    {StartPopupSwitches::referralCodeStep, &IsReferralCodeDue, CtrlMsg::OpenReferralCode},
    {StartPopupSwitches::raffleStep, &IsRaffleDue, CtrlMsg::OpenRaffle},
};

}  // namespace

void CommonInitCtrl::AddListener() {
  Listen(CtrlMsg::GameStartProcess, &CommonInitCtrl::OnGameStartProcess);
  Listen(CtrlMsg::NextGameStartProcess, &CommonInitCtrl::OnPopupClosed);
  Listen(CtrlMsg::Module_InviteCountChange, &CommonInitCtrl::OnInviteCountChange);
  Listen(CtrlMsg::Game_Start, &CommonInitCtrl::OnGameStart);
}

void CommonInitCtrl::OnGameStartProcess() {
  next_ = 0;
  ShowNext();
}

// A pop-up may say so more than once while it closes: that counts once, after a short breath.
void CommonInitCtrl::OnPopupClosed() {
  if (isWaiting_) TimerUtil::GlobalSimpleTimer()->AddTimer(0.1f, {this, &CommonInitCtrl::ShowNext});
}

void CommonInitCtrl::ShowNext() {
  isWaiting_ = false;
  while (next_ < std::size(kPopups)) {
    const Popup& popup = kPopups[next_++];
    // Nobody would close a pop-up that nobody opens.
    if (!popup.isOn || !HasListener(popup.open) || !popup.isDue()) continue;
    isWaiting_ = true;
    return Raise(popup.open);
  }
  Log::Info("[CommonInitCtrl]The player has been greeted");
}

void CommonInitCtrl::OnInviteCountChange(int count) {
  TaskProgressData::Instance()->RaiseCounter("Invite_N_Friends", count);
}

void CommonInitCtrl::OnGameStart() {
  if (const auto& invite = Player().GetInfoData().invite) OnInviteCountChange(invite->count);
}

}  // namespace velomir
