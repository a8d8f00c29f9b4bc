#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "app/cashout/cards/order_text.h"
#include "framework/ui/item_rows.h"

namespace velomir {

// The player's cash, and all orders that were paid with it: when, what, and how they stand.
class PpCardBalancePrefab : public BasePpCardDialog<PpCardBalanceCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardBalancePrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload&) override { Refresh(); }
  void Refresh();

  ItemRows<GiftWalletRecordItem> orders_;
};

}  // namespace velomir
