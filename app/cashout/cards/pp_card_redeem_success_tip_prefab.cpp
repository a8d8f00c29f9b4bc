#include "app/cashout/cards/pp_card_redeem_success_tip_prefab.h"

#include "app/base/events/cash.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_ctrl.h"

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
    if (order.item_id == cardId_) last = &order;
  }
  if (last) last->status == OrderStatus::refused ? Close() : Show(*last);
}

void PpCardRedeemSuccessTipPrefab::Show(const SpecCoinRecordData& order) {
  using Step = OrderTrackCom::Step;
  cardId_ = order.item_id;
  Com().text_name->SetText(MakeOrder(order).name);
  Com().text_status->SetText(GetStatusText(MakeOrder(order)));
  Com().track->step->Select(order.status == OrderStatus::sent   ? Step::second
                            : order.status == OrderStatus::paid ? Step::third
                                                                : Step::first);
}

}  // namespace velomir
