#include "app/cashout/cards/pp_card_redeem_success_tip_prefab.h"

#include "app/base/events/cash.h"
#include "app/config/text.h"

namespace velomir {

void PpCardRedeemSuccessTipPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &PpCardRedeemSuccessTipPrefab::OnRedeemHistory);
}

void PpCardRedeemSuccessTipPrefab::OnOpen(const Payload& order) {
  Show(order.Or(SpecCoinRecordData()));
}

// The card's last order: earlier ones were refused. Then this page has nothing to add to the row below it.
void PpCardRedeemSuccessTipPrefab::OnRedeemHistory() {
  const SpecCoinRecordData* last = nullptr;
  for (const SpecCoinRecordData& order : PPCardCtrl::Instance()->GetOrders()) {
    if (order.item_id == order_.item_id) last = &order;
  }
  if (last) MakeOrder(*last).IsRefused() ? Close() : Show(*last);
}

void PpCardRedeemSuccessTipPrefab::Show(const SpecCoinRecordData& order) {
  const WalletOrder shown = MakeOrder(order);
  order_ = order;
  ShowCard(*Com().card, order);
  Com().text_name->SetText(shown.name);
  ShowStatus();
}

void PpCardRedeemSuccessTipPrefab::ShowStatus() {
  using Time = PpCardRedeemSuccessTipCom::Time;
  const WalletOrder order = MakeOrder(order_);
  const bool isPromised = order.IsWaiting() && order.due > DateTimeMgr::GetServerCurrTimestamp();
  Com().cont_time->Select(isPromised ? Time::waiting : Time::over);
  Com().text_status->SetText(isPromised ? GetText("Order_Promised", order.price) : GetStatusText(order));
  stage_.Show(*Com().text_stage, order, Com().track.Get());
  countdown_.Stop();
  if (!isPromised) return;
  countdown_.Show(*Com().text_time, "{}", order.due, {this, &PpCardRedeemSuccessTipPrefab::ShowStatus});
}

}  // namespace velomir
