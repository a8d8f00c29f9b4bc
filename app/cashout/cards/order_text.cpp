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

WalletOrder MakeOrder(const SpecCoinRecordData& order) {
  return {GetName(order.redeem_type == "PP", order.amount, order.provider),
          WriteMoney(order.amount),
          order.time,
          order.status,
          order.status_time,
          order.due,
          order.reason};
}

std::string GetStatusText(const WalletOrder& order) {
  switch (order.status) {
    case OrderStatus::sent:
      return GetText("Order_Sent", WriteDay(order.status_time));
    case OrderStatus::paid:
      return GetText("Order_Paid", WriteDay(order.status_time));
    case OrderStatus::refused:
      return GetText("Order_Refused");
    default:
      return order.due > DateTimeMgr::GetServerCurrTimestamp() ? GetText("Order_Due", WriteDay(order.due))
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

std::string GetRefusal(const WalletOrder& order) {
  return order.reason + (order.reason.empty() ? "" : "\n") + GetText("Wallet_Given_Back", order.price);
}

void OrderItem::Refresh() {
  const WalletOrder& order = *data.Get<WalletOrder>();
  component->SetText(order.name);
  component->status->SetText(GetStatusText(order));
  component->state->Select(GetOrderPage(order.status));
  component->reason->SetText(GetRefusal(order));
}

void GiftWalletRecordItem::Refresh() {
  const WalletOrder& order = *data.Get<WalletOrder>();
  using Status = GiftWalletItemCom::ShowStatus;
  component->text_gift->SetText(order.name);
  component->text_time->SetText(WriteDay(order.time));
  component->chip->SetText(GetStatusText(order));
  component->chip->state->Select(GetOrderPage(order.status));
  component->text_reason->SetText(GetRefusal(order));
  component->cont_showStatus->Select(order.status == OrderStatus::refused ? Status::refused
                                                                          : Status::under_way);
}

}  // namespace velomir
