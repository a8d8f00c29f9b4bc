#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "framework/ui/item_rows.h"

namespace velomir {

using PpCardBalanceItemPrefab = GiftWalletRecordItem;

// The player's cash, and all orders that were paid with it: when, what, and how they stand.
class PpCardBalancePrefab : public BasePpCardDialog<PpCardBalanceCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardBalancePrefab;

 private:
  void AddListener() override;
  void Ask() override { PPCardCtrl::Instance()->RequestRedeemHistory(); }
  void Refresh() override;

  ItemRows<PpCardBalanceItemPrefab> orders_;
};

}  // namespace velomir
