#include "app/cashout/cash/home_cash_ctrl.h"

#include "app/base/events/cash.h"
#include "app/base/events/home.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "engine/time/time.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr double kOfferTime = 30;

}  // namespace

void HomeCashCtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_MainUI_Open, &HomeCashCtrl::OnHomeOpen);
  Listen(UICtrlMsg::C_TakeHomeCash, &HomeCashCtrl::OnTake);
  Listen(UICtrlMsg::UpdateUI_GiftCardFetchSuccessSource, &HomeCashCtrl::OnFetchSuccessSource);
}

void HomeCashCtrl::OnHomeOpen() {
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(0.3f, {this, &HomeCashCtrl::OnTick});
}

// Its time runs while the main screen is open.
void HomeCashCtrl::OnTick() {
  const double now = Time::Get().now, passed = now - std::exchange(tickedAt_, now);
  if (!UIMgr::Instance()->IsExistUI("MainUI")) return;
  if (left_ > 0) {
    left_ -= passed;
    // What the player has seen is promised.
    const bool isThere =
        offer_.name.empty() ? GpCardCtrl::CanReward() : CommonDataHelper::Instance()->IsGiftsSwitchOn();
    if (left_ <= 0 || !isThere) return EndOffer(0);
  } else if (now >= next_) {
    if (!GpCardCtrl::TryTriggerReward()) return EndOffer(0);
    left_ = kOfferTime;
  }
  if (left_ > 0) Raise(UICtrlMsg::UpdateUI_HomeCash, static_cast<float>(left_ / kOfferTime));
}

// Who has closed it finds the same again.
void HomeCashCtrl::OnTake() {
  if (left_ <= 0) return;
  if (offer_.name.empty()) {
    offer_ = {.isCash = true,
              .from = PpCardOutputPlacement::mainProp,
              .name = Outbox::MakeName(),
              .source = RoundOffer::promisedCash};
  }
  offer_ = Promises::Make(offer_);
  Raise(UICtrlMsg_Logic::PPCardUI_Open, offer_);
  if (const RewardOffer* drawn = Promises::Find(offer_.name)) offer_ = *drawn;
}

void HomeCashCtrl::OnFetchSuccessSource(const std::string& source) {
  if (source == PpCardOutputPlacement::mainProp) EndOffer(-1);
}

// Fades, or is gone at once.
void HomeCashCtrl::EndOffer(float sign) {
  left_ = 0;
  next_ = Time::Get().now + kPause;
  offer_ = {};
  Raise(UICtrlMsg::UpdateUI_HomeCash, sign);
}

}  // namespace velomir
