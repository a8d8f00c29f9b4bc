#pragma once

#include <optional>
#include <vector>

#include "app/cashout/cards/order_text.h"

namespace velomir {

// What the player has ordered, the newest first: on a tab of the redeem screen, or all.
std::vector<WalletOrder> GetWalletOrders(std::optional<RedeemKind> tab = {});

}  // namespace velomir
