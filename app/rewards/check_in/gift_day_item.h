#pragma once

#include "framework/ui/item_view.h"
#include "screens/common.h"

namespace velomir {

// A day of a calendar and what it gives.
struct GiftDay {
  int number = 0;
  int reward = 0;
  bool isCash = false;  // in dollars, not diamonds
  int state = GiftDayCom::State::later;
  std::string picture{};  // of its own

  std::string GetAmount() const;  // "400" or "$1"
  std::string GetReward() const;  // "400 diamonds" or "$1"
  const char* GetPicture() const;
};

class GiftDayItem : public ItemView<GiftDayCom> {
 public:
  void Refresh() override;
};

}  // namespace velomir
