#pragma once

#include <string>

#include "app/config/cashout_tables.h"
#include "app/protocol/redeem.h"
#include "framework/ui/item_view.h"
#include "screens/C503_redeem.h"

namespace velomir {

// As the server counts them.
struct OrderStatus {
  static constexpr int processing = 0;
  static constexpr int sent = 1;
  static constexpr int paid = 3;
  static constexpr int refused = -2;
};

// An order of any kind: for diamonds, for dollars from them, or for cash.
struct WalletOrder {
  std::string name;   // $1 gift card
  std::string price;  // what a refusal gives back
  std::int64_t time = 0;
  int status = 0;
  std::int64_t status_time = 0;  // since when it stands so
  std::int64_t due = 0;          // by then it is sent or refused
  std::string reason;
};

std::string GetCardName(const PpCardVO& card);  // $1 to PayPal, $5 Amazon gift card
WalletOrder MakeOrder(const SpecCoinRecordData& order);
std::string GetStatusText(const WalletOrder& order);
std::string GetRefusal(const WalletOrder& order);  // why, and what came back
int GetOrderPage(int status);                      // of the parts "order" and "chip"

class OrderItem : public ItemView<OrderRowCom> {
 public:
  void Refresh() override;
};
// The same with its day.
class GiftWalletRecordItem : public ItemView<GiftWalletItemCom> {
 public:
  void Refresh() override;
};

}  // namespace velomir
