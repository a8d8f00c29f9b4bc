#include "app/cashout/cards/pp_card_balance_prefab.h"

#include "app/base/events/cash.h"
#include "app/session/common_data_helper.h"

namespace velomir {

void PpCardBalancePrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &PpCardBalancePrefab::Refresh);
}

void PpCardBalancePrefab::Refresh() {
  const auto orders = PPCardCtrl::Instance()->ListOrders();
  Com().text_value->SetText("$" + CommonDataHelper::Instance()->GetPayPalCoinText());
  Com().cont_orders->Select(orders.empty() ? PpCardBalanceCom::Orders::none : PpCardBalanceCom::Orders::some);
  orders_.Show(*Com().list_orders, orders);
}

}  // namespace velomir
