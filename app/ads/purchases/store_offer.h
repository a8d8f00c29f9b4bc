#pragma once

#include <optional>
#include <string>

#include "engine/base/fields.h"

namespace velomir {

constexpr const char* kSubscription = "vip";

// What the phone's store asks for the subscription. The game names no price of its own.
struct StoreOffer {
  std::string price;   // as the store writes it where the player is: "$4.99"
  std::string period;  // "P1M"
  FIELDS(StoreOffer, price, period)

  // None while the store says nothing, or less than the player has to know.
  static std::optional<StoreOffer> Read();
  // "month"
  std::string GetPeriod() const;
};

}  // namespace velomir
