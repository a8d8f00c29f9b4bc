#include "app/cashout/cards/order_text.h"

#include "app/config/text.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

std::string GetName(bool isPayment, double amount) {
  return GetText(isPayment ? "Cash_To_PayPal" : "Cash_Gift_Card", amount);
}

// 9 June, where the player is.
std::string GetDay(std::int64_t time) {
  const DateTime date = DateTimeMgr::GetDateTime(time);
  return GetText(fmt::format("Month_{}", date.month), date.day);
}

// Until when the table promises the money; 0 once that has passed.
std::int64_t GetDueTime(const SpecCoinRecordData& order) {
  const PpCardVO* card = VOModel<PpCardVO>::Instance()->GetVO(order.item_id);
  const std::int64_t due = card ? order.time + card->orderPendingTime * 86400LL : 0;
  return due > DateTimeMgr::GetServerCurrTimestamp() ? due : 0;
}

}  // namespace

std::string GetCardName(const PpCardVO& card) {
  return GetName(card.giftCardType != 1, card.reward);
}

std::string GetOrderName(const SpecCoinRecordData& order) {
  return GetName(order.redeem_type == "PP", order.amount);
}

std::string GetOrderStatus(const SpecCoinRecordData& order) {
  const std::int64_t due = GetDueTime(order);
  switch (order.status) {
    case OrderStatus::sent:
      return GetText("Order_Sent", GetDay(order.status_time));
    case OrderStatus::paid:
      return GetText("Order_Paid", GetDay(order.status_time));
    case OrderStatus::refused:
      return GetText("Order_Refused");
    default:
      return due ? GetText("Order_Due", GetDay(due)) : GetText("Order_Processing");
  }
}

void OrderItem::Refresh() {
  using State = OrderRowCom::State;
  const SpecCoinRecordData& order = *data.Get<SpecCoinRecordData>();
  component->SetText(GetOrderName(order));
  component->status->SetText(GetOrderStatus(order));
  component->reason->SetText(order.reason + (order.reason.empty() ? "" : "\n") +
                             GetText("Order_Given_Back", order.amount));
  component->state->Select(order.status == OrderStatus::sent      ? State::sending
                           : order.status == OrderStatus::paid    ? State::paid
                           : order.status == OrderStatus::refused ? State::refused
                                                                  : State::processing);
}

}  // namespace velomir
