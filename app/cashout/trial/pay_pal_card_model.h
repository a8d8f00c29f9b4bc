#pragma once

#include <vector>

#include "app/config/cashout_tables.h"
#include "framework/core/base_model.h"

namespace velomir {

// The payments that can be redeemed for dollars. The trial card stands first while the player may have it; it
// costs nothing and is ordered as `paypal_trial`.
class PayPalCardModel : public BaseModel {
 public:
  static constexpr int kTrialId = -1;

  std::vector<RedeemVO> GetRedeemList() const;
};

}  // namespace velomir
