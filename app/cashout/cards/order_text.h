#pragma once

#include <optional>
#include <string>

#include "app/config/cashout_tables.h"
#include "app/protocol/redeem.h"
#include "app/session/reward_requests.h"
#include "framework/ui/countdown.h"
#include "framework/ui/item_view.h"
#include "screens/C503_redeem.h"

namespace velomir {

constexpr int kSecondsOfDay = 86400;

// As the server counts them.
struct OrderStatus {
  static constexpr int refused = -2;
  static constexpr int violation = -1;  // refused, too
  static constexpr int processing = 0;
  static constexpr int sent = 1;
  static constexpr int pending = 2;
  static constexpr int paid = 3;
};

// An order of any kind: for diamonds, for dollars from them, or for cash.
struct WalletOrder {
  std::optional<RedeemKind>
      tab;                 // whose wallet lists it; none for cash cards, which have a page of their own
  bool isPayment = false;  // or a gift card
  std::string name;        // $1 gift card
  std::string price;       // what a refusal gives back
  std::int64_t time = 0;
  int status = 0;
  std::int64_t status_time = 0;   // since when it stands so
  std::int64_t pending_time = 0;  // when "processing" becomes "pending" by itself; 0 for never
  std::int64_t due = 0;           // by then it is sent or refused
  std::string reason;

  int GetStatus() const;  // now
  bool IsWaiting() const { return status == OrderStatus::processing || status == OrderStatus::pending; }
  bool IsRefused() const { return status < 0; }
};

std::string GetCardName(const PpCardVO& card);  // $1 to PayPal, $5 Amazon gift card
WalletOrder MakeOrder(const SpecCoinRecordData& order);
std::string GetStatusText(const WalletOrder& order);
std::string GetRefusal(const WalletOrder& order);                // why, and what came back
int GetOrderPage(const WalletOrder& order);                      // of the parts "order" and "chip"
void ShowTrack(OrderTrackCom& track, const WalletOrder& order);  // how far it is

// How an order stands and, while it waits, how long that lasts. A track beside it goes along.
class OrderCountdown : public Tracked {
 public:
  void Show(UiText& text, const WalletOrder& order, OrderTrackCom* track = nullptr);

 private:
  void Refresh();

  Ref<UiText> text_;
  Ref<OrderTrackCom> track_;
  WalletOrder order_;
  Countdown countdown_;
};

class PpCardHaveRedeemItemPrefab : public ItemView<OrderRowCom> {
 public:
  void Refresh() override;

 private:
  OrderCountdown status_;
};
// The same with its date and time.
class GiftWalletRecordItem : public ItemView<GiftWalletItemComponent> {
 public:
  void Refresh() override;

 private:
  OrderCountdown status_;
};

}  // namespace velomir
