#pragma once

#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cards/pp_card_task_prefab.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/item_rows.h"
#include "screens/PpCard.h"

namespace velomir {

// A card after the next one.
class PpCardRedeemItemPrefab : public ItemView<PpCardRedeemItemCom> {
 public:
  void Refresh() override;
};

// The player's way to cash: the next card with all that it still takes, the others, and the orders. Each card
// can be chosen.
class PpCardRedeemPrefab : public BasePrefab<PpCardRedeemCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardRedeemPrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { PPCardCtrl::SetStageEnabled(false); }
  void Ask() override { PPCardCtrl::Instance()->RequestRedeemHistory(); }
  void OnClose() override;

  void Refresh() override;
  void OnEnableList(const PPCardCtrl::Cards& cards);
  void ShowRest();
  void ShowNextCard(const PpCardVO& card);
  void RefreshRedeemedRows();
  void OnCardClick(int index);
  void OnInventoryStatus(bool isLeft);
  void OnBalanceClick();
  void OnTipsClick();
  void OnOrderClick(int index);

  PPCardCtrl::Cards cards_;
  ItemRows<PpCardTaskItemPrefab> tasks_;
  ItemRows<PpCardRedeemItemPrefab> others_;
  ItemRows<PpCardHaveRedeemItemPrefab> orders_;
};

}  // namespace velomir
