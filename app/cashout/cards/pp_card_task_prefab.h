#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "framework/ui/item_view.h"

namespace velomir {

// One of the things that a card takes.
class PpCardTaskItem : public ItemView<ConditionRowCom> {
 public:
  void Refresh() override;
};

// What a later card takes. Opened with its id.
class PpCardTaskPrefab : public BasePpCardDialog<PpCardTaskCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTaskPrefab;

 private:
  void OnBind() override;
  void OnOpen(const Payload& cardId) override;
  void OpenTips();

  int cardId_ = 0;
};

}  // namespace velomir
