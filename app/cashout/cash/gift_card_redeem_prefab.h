#pragma once

#include <vector>

#include "app/cashout/cards/pp_card_task_prefab.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/PpCard.h"

namespace velomir {

// Where cash leads until there is enough for a first card: how much is missing, and what else a card takes.
class GiftCardRedeemPrefab : public BaseDialog<GiftCardRedeemCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabGpCardGiftCardRedeemPrefab;

 private:
  void OnBind() override;

  void Refresh() override;
  void ShowTasks(const PpCardVO& card);
  void OnRedeemClick();

  std::vector<Owned<PpCardTaskItemPrefab>> tasks_;
};

}  // namespace velomir
