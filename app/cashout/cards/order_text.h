#pragma once

#include <string>

#include "app/config/cashout_tables.h"
#include "app/protocol/redeem.h"
#include "framework/ui/item_view.h"
#include "screens/common.h"

namespace velomir {

// As the server counts them.
struct OrderStatus {
  static constexpr int processing = 0;
  static constexpr int sent = 1;
  static constexpr int paid = 3;
  static constexpr int refused = -2;
};

std::string GetCardName(const PpCardVO& card);              // $1 to PayPal, $5 Amazon gift card
std::string GetOrderName(const SpecCoinRecordData& order);  // the same
std::string GetOrderStatus(const SpecCoinRecordData& order);
// The same for any order: since when it stands so, and by when it is sent or refused.
std::string GetOrderStatus(int status, std::int64_t since, std::int64_t due);
std::string GetRefusal(const SpecCoinRecordData& order);  // why, and what came back
int GetOrderPage(int status);                             // of the parts "order" and "chip"

class OrderItem : public ItemView<OrderRowCom> {
 public:
  void Refresh() override;
};

}  // namespace velomir
