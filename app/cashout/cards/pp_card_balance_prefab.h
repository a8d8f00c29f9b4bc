#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "app/protocol/redeem.h"
#include "framework/ui/item_rows.h"
#include "screens/C503_redeem.h"

namespace velomir {

class PpCardBalanceItem : public ItemView<GiftWalletItemCom> {
 public:
  void Refresh() override;
};

// The player's cash, and all orders that were paid with it: when, what, and how they stand.
class PpCardBalancePrefab : public BasePpCardDialog<PpCardBalanceCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardBalancePrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload&) override { Refresh(); }
  void Refresh();

  ItemRows<PpCardBalanceItem> orders_;
};

}  // namespace velomir
