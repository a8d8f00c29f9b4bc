#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "framework/ui/item_rows.h"

namespace velomir {

class PpCardTipsItemPrefab : public ItemView<PpCardTipsItemCom> {
 public:
  void Refresh() override;
};

// How to get a card, step by step. Opened with its id.
class PpCardTipsPrefab : public BasePpCardDialog<PpCardTipsCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab;

 private:
  void OnOpen(const Payload& cardId) override;

  ItemRows<PpCardTipsItemPrefab> steps_;
};

}  // namespace velomir
