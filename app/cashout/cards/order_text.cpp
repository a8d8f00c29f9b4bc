#include "app/cashout/cards/order_text.h"

#include "app/config/text.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

constexpr std::int64_t kLongestCountdown = 3 * kSecondsOfDay;

std::string GetName(bool isPayment, double amount, const std::string& provider) {
  return GetText(isPayment ? "Cash_Payment" : "Cash_Gift_Card", WriteMoney(amount), provider);
}

}  // namespace

std::string GetCardName(const PpCardVO& card) {
  return GetName(card.IsPayment(), card.reward, card.provider);
}

WalletOrder MakeOrder(const SpecCoinRecordData& order) {
  const PpCardVO* card = BaseVOModel<PpCardVO>::Instance()->GetVO(order.item_id);
  const bool isPayment = order.IsPayment();
  return {.isPayment = isPayment,
          .name = GetName(isPayment, order.amount, order.provider),
          .price = WriteMoney(order.amount),
          .time = order.time,
          .status = order.status,
          .status_time = order.status_time,
          .pending_time = card ? order.time + card->orderProcessingTime * kSecondsOfDay : 0,
          .due = order.due,
          .reason = order.reason};
}

int WalletOrder::GetStatus() const {
  const bool isPending = status == OrderStatus::processing && pending_time > 0 &&
                         DateTimeMgr::GetServerCurrTimestamp() >= pending_time;
  return isPending ? OrderStatus::pending : status;
}

std::string GetStatusText(const WalletOrder& order) {
  switch (order.GetStatus()) {
    case OrderStatus::sent:
      return GetText("Order_Sent", WriteDay(order.status_time));
    case OrderStatus::paid:
      return GetText(order.isPayment ? "Order_Paid" : "Order_Delivered", WriteDay(order.status_time));
    case OrderStatus::pending:
      return GetText("Order_Pending");
    case OrderStatus::refused:
      return GetText("Order_Refused");
    case OrderStatus::violation:
      return GetText("Order_Violation");
    default:
      return GetText("Order_Processing");
  }
}

int GetOrderPage(const WalletOrder& order) {
  using State = OrderRowCom::State;
  return order.IsWaiting()                   ? State::processing
         : order.IsRefused()                 ? State::refused
         : order.status == OrderStatus::sent ? State::sending
                                             : State::paid;
}

std::string GetRefusal(const WalletOrder& order) {
  return order.reason + (order.reason.empty() ? "" : "\n") + GetText("Wallet_Given_Back", order.price);
}

void ShowTrack(OrderTrackCom& track, const WalletOrder& order) {
  using Step = OrderTrackCom::Step;
  track.kind->Select(order.isPayment ? OrderTrackCom::Kind::payment : OrderTrackCom::Kind::card);
  track.first->SetText(order.IsWaiting() ? GetStatusText(order) : GetText("Order_Processing"));
  track.step->Select(order.status == OrderStatus::sent   ? Step::second
                     : order.status == OrderStatus::paid ? Step::third
                                                         : Step::first);
}

void OrderCountdown::Show(UiText& text, const WalletOrder& order, OrderTrackCom* track) {
  text_ = &text;
  track_ = track;
  order_ = order;
  Refresh();
}

void OrderCountdown::Refresh() {
  countdown_.Stop();
  if (!text_) return;
  text_->SetText(GetStatusText(order_));
  if (track_) ShowTrack(*track_, order_);
  const bool isPending = order_.GetStatus() == OrderStatus::pending || order_.pending_time == 0;
  const std::int64_t end = isPending ? order_.due : order_.pending_time;
  const std::int64_t left = DateTimeMgr::GetServerCurrTimeInterval(end);
  if (!order_.IsWaiting() || left <= 0) return;
  const Callback<> refresh(this, &OrderCountdown::Refresh);
  // "167:59:52" says nothing to anybody.
  if (left > kLongestCountdown) {
    text_->SetText(GetText("Order_Until", GetStatusText(order_), WriteDay(end)));
    return countdown_.Wait(end - kLongestCountdown, refresh);
  }
  countdown_.Show(*text_, GetText("Order_Ends", GetStatusText(order_), "{}"), end, refresh);
}

void PpCardHaveRedeemItemPrefab::Refresh() {
  const WalletOrder& order = *data.Get<WalletOrder>();
  component->SetText(order.name);
  status_.Show(*component->status, order);
  component->state->Select(GetOrderPage(order));
  component->reason->SetText(GetRefusal(order));
}

void GiftWalletRecordItem::Refresh() {
  const WalletOrder& order = *data.Get<WalletOrder>();
  using Status = GiftWalletItemComponent::ShowStatus;
  component->text_gift->SetText(order.name);
  component->text_time->SetText(WriteDayTime(order.time));
  status_.Show(*component->chip->label, order);
  component->chip->state->Select(GetOrderPage(order));
  component->text_reason->SetText(GetRefusal(order));
  component->cont_showStatus->Select(order.IsRefused() ? Status::refused : Status::under_way);
}

}  // namespace velomir
