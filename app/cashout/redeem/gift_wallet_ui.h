#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/item_rows.h"
#include "screens/C503_redeem.h"

namespace velomir {

// An order of any kind: for diamonds, for dollars from them, or for cash.
struct WalletOrder {
  std::string name;   // $1 gift card
  std::string price;  // what a refusal gives back
  std::int64_t time = 0;
  int status = 0;
  std::int64_t status_time = 0;
  std::int64_t due = 0;
  std::string reason;
};

std::vector<WalletOrder> GetWalletOrders();  // the newest first
std::string GetStatusText(const WalletOrder& order);

class GiftWalletRecordItem : public ItemView<GiftWalletItemCom> {
 public:
  void Refresh() override;
};

// All that the player has ordered, of every kind, and how it stands.
class GiftWalletUI : public BaseDialog<GiftWalletCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload&) override;
  void Refresh();

  ItemRows<GiftWalletRecordItem> rows_;
};

}  // namespace velomir
