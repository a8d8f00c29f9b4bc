#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/item_rows.h"
#include "screens/PpCard.h"

namespace velomir {

class PpCardTipsItem : public ItemView<PpCardTipsItemCom> {
 public:
  void Refresh() override;
};

// How to get the next card, step by step.
class PpCardTipsPrefab : public BaseDialog<PpCardTipsCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab;

 private:
  void OnBind() override;
  void OnOpen(const Payload&) override;

  ItemRows<PpCardTipsItem> steps_;
};

}  // namespace velomir
