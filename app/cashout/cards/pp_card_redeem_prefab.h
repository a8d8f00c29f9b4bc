#pragma once

#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_task_prefab.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/item_rows.h"
#include "screens/PpCard.h"

namespace velomir {

// The player's way to cash: the next card with all that it still takes, and the orders.
class PpCardRedeemPrefab : public BasePrefab<PpCardRedeemCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardRedeemPrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { Refresh(); }
  void OnClose() override;

  void Refresh();
  void ShowNextCard(const PpCardVO& card);
  void ShowOrders();
  void OnOrderClick();
  void OnInventoryStatus(bool isLeft);
  void OnThenClick();
  void OnBalanceClick();
  void OnTipsClick();
  void OnRowClick(int index);

  ItemRows<PpCardTaskItem> tasks_;
  ItemRows<OrderItem> orders_;
};

}  // namespace velomir
