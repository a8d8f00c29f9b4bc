#pragma once

#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// Cash that the main screen offers every few minutes, for half of one.
class HomeCashCtrl : public BaseCtrl {
 private:
  static constexpr double kPause = 300;

  void AddListener() override;
  void OnHomeOpen();
  void OnTake();
  void OnTick();
  // 1 to 0.
  float GetTimeLeft() const;

  double next_ = kPause, end_ = 0;
  Ref<TimerInfo> timer_;
};

}  // namespace velomir
