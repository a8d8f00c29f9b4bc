#include "app/cashout/cards/pp_card_balance_prefab.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/written.h"
#include "app/session/common_data_helper.h"

namespace velomir {

void PpCardBalanceItem::Refresh() {
  const SpecCoinRecordData& order = *data.Get<SpecCoinRecordData>();
  using Status = GiftWalletItemCom::ShowStatus;
  component->text_gift->SetText(GetOrderName(order));
  component->text_time->SetText(WriteDay(order.time));
  component->chip->SetText(GetOrderStatus(order));
  component->chip->state->Select(GetOrderPage(order.status));
  component->text_reason->SetText(GetRefusal(order));
  component->cont_showStatus->Select(order.status == OrderStatus::refused ? Status::refused
                                                                          : Status::under_way);
}

void PpCardBalancePrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &PpCardBalancePrefab::Refresh);
  Listen(CtrlMsg::Info_Updated, &PpCardBalancePrefab::Refresh);
}

void PpCardBalancePrefab::Refresh() {
  auto orders = PPCardCtrl::Instance()->GetOrders();
  std::ranges::reverse(orders);
  Com().text_value->SetText("$" + CommonDataHelper::Instance()->GetPayPalCoinText());
  Com().cont_orders->Select(orders.empty() ? PpCardBalanceCom::Orders::none : PpCardBalanceCom::Orders::some);
  orders_.Show(*Com().list_orders, orders);
}

}  // namespace velomir
