#pragma once

#include "app/session/promises.h"
#include "engine/time/time.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// What has led to cash: RewardOffer::from.
struct PpCardOutputPlacement {
  static constexpr const char* mainProp = "mainProp";  // the main screen's offer
};

// Cash that the main screen offers every few minutes, until it is collected or has been in sight for half of
// one.
class HomeCashCtrl : public BaseCtrl {
 private:
  static constexpr double kPause = 300;

  void AddListener() override;
  void OnHomeOpen();
  void OnTick();
  void OnTake();
  void OnFetchSuccessSource(const std::string& source);
  void EndOffer(float sign);

  double next_ = Time::Get().now + kPause, left_ = 0, tickedAt_ = 0;
  RewardOffer offer_;  // as it was drawn at the first tap
  Ref<TimerInfo> timer_;
};

}  // namespace velomir
