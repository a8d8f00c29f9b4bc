#include "app/cashout/cards/order_text.h"

#include "app/config/text.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

std::string GetName(bool isPayment, double amount, const std::string& provider) {
  return GetText(isPayment ? "Cash_Payment" : "Cash_Gift_Card", WriteMoney(amount), provider);
}

}  // namespace

std::string GetCardName(const PpCardVO& card) {
  return GetName(card.giftCardType != 1, card.reward, card.provider);
}

std::string GetOrderName(const SpecCoinRecordData& order) {
  return GetName(order.redeem_type == "PP", order.amount, order.provider);
}

std::string GetOrderStatus(const SpecCoinRecordData& order) {
  return GetOrderStatus(order.status, order.status_time, order.due);
}

std::string GetOrderStatus(int status, std::int64_t since, std::int64_t due) {
  switch (status) {
    case OrderStatus::sent:
      return GetText("Order_Sent", WriteDay(since));
    case OrderStatus::paid:
      return GetText("Order_Paid", WriteDay(since));
    case OrderStatus::refused:
      return GetText("Order_Refused");
    default:
      return due > DateTimeMgr::GetServerCurrTimestamp() ? GetText("Order_Due", WriteDay(due))
                                                         : GetText("Order_Processing");
  }
}

int GetOrderPage(int status) {
  using State = OrderRowCom::State;
  return status == OrderStatus::sent      ? State::sending
         : status == OrderStatus::paid    ? State::paid
         : status == OrderStatus::refused ? State::refused
                                          : State::processing;
}

std::string GetRefusal(const SpecCoinRecordData& order) {
  return order.reason + (order.reason.empty() ? "" : "\n") +
         GetText("Order_Given_Back", WriteMoney(order.amount));
}

void OrderItem::Refresh() {
  const SpecCoinRecordData& order = *data.Get<SpecCoinRecordData>();
  component->SetText(GetOrderName(order));
  component->status->SetText(GetOrderStatus(order));
  component->state->Select(GetOrderPage(order.status));
  component->reason->SetText(GetRefusal(order));
}

}  // namespace velomir
