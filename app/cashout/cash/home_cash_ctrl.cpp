#include "app/cashout/cash/home_cash_ctrl.h"

#include <algorithm>

#include "app/base/events/cash.h"
#include "app/base/events/home.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

constexpr double kOfferTime = 30;

}  // namespace

void HomeCashCtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_MainUI_Open, &HomeCashCtrl::OnHomeOpen);
  Listen(UICtrlMsg::C_TakeHomeCash, &HomeCashCtrl::OnTake);
}

void HomeCashCtrl::OnHomeOpen() {
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(0.3f, {this, &HomeCashCtrl::OnTick});
}

void HomeCashCtrl::OnTick() {
  const double now = Time::Get().now;
  if (now >= next_) {
    end_ = GpCardCtrl::TryTriggerReward() ? now + kOfferTime : 0;
    next_ = std::max(now, end_) + kPause;
  }
  Raise(UICtrlMsg::UpdateUI_HomeCash, GetTimeLeft());
}

void HomeCashCtrl::OnTake() {
  end_ = 0;
  Raise(UICtrlMsg::UpdateUI_HomeCash, GetTimeLeft());
  Raise(UICtrlMsg_Logic::PPCardUI_Open, Promises::Make({.isCash = true, .source = RoundOffer::promisedCash}));
}

float HomeCashCtrl::GetTimeLeft() const {
  const double left = GpCardCtrl::CanReward() ? std::max(0., end_ - Time::Get().now) : 0;
  return static_cast<float>(left / kOfferTime);
}

}  // namespace velomir
