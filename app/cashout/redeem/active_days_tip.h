#pragma once

#include "app/lobby/pages/base_page.h"
#include "screens/C503_redeem.h"

namespace velomir {

// How many active days are missing for an order, and how to get some. Opened with those that it takes.
class ActiveDaysTip : public BaseDialog<ActiveDaysCom> {
 public:
  static constexpr const char* kPath = "Prefab/Redeem/ActiveDaysTip";

 private:
  void OnBind() override;
  void OnOpen(const Payload& needed) override;
  void Refresh() override;

  int needed_ = 0;
};

}  // namespace velomir
