#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Begins the day's counts of videos and sign-ins anew, and counts what videos have paid for.
class PropLimitCtrl : public BaseCtrl {
 public:
  static Ref<PropLimitCtrl> Instance();

  void CountPropUse();
  void AddListener() override;

 private:
  void OnServerNewDays();
};

}  // namespace velomir
