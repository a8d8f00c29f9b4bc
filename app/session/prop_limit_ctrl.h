#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Begins the day's counts of videos and adverts anew. The server keeps the sign-in, and PaidVideos counts
// what videos pay for: nobody calls CountPropUse.
class PropLimitCtrl : public BaseCtrl {
 public:
  static Ref<PropLimitCtrl> Instance();

  void CountPropUse();
  void AddListener() override;

 private:
  void OnServerNewDays();
};

}  // namespace velomir
