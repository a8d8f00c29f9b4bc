#pragma once

#include <vector>

#include "app/base/events/redeem.h"
#include "app/cashout/cards/order_text.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/item_rows.h"

namespace velomir {

std::vector<WalletOrder> GetWalletOrders();  // the newest first

// All that the player has ordered, of every kind, and how it stands.
class GiftWalletUI : public BaseDialog<GiftWalletCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload&) override { Refresh(); }
  void Ask() override { Raise(CtrlMsg::RequsetRedeemRecord); }
  void Refresh();

  ItemRows<GiftWalletRecordItem> rows_;
};

}  // namespace velomir
