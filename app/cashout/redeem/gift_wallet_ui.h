#pragma once

#include <optional>

#include "app/base/events/redeem.h"
#include "app/cashout/cards/order_text.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/session/reward_requests.h"
#include "framework/ui/item_rows.h"

namespace velomir {

// What the player has ordered and how it stands. Opened with a tab, it lists that one's.
class GiftWalletUI : public BaseDialog<GiftWalletCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabSettingsBalanceGiftBalancePrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload& tab) override;
  void Ask() override;
  void Refresh() override;

  std::optional<RedeemKind> tab_;
  ItemRows<GiftWalletRecordItem> rows_;
};

class GiftWalletUICtrl : public BaseUICtrl {
 public:
  void OpenUI(const Payload& tab) override;
  void CloseUI(const Payload&) override;

 private:
  void AddListener() override;

  Ref<BasePage> page_;
};

}  // namespace velomir
