#pragma once

#include <vector>

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "framework/ui/item_view.h"

namespace velomir {

// One of the things that a card takes.
class PpCardTaskItemPrefab : public ItemView<ConditionRowCom> {
 public:
  void Refresh() override;
  bool IsComplete() const;
  // Blinks red.
  void ShowTips();

  Callback<> TipsEndCallback;
};

// What a card takes that the player can't have yet. Opened with its id.
class PpCardTaskPrefab : public BasePpCardOffer<PpCardTaskCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTaskPrefab;

  bool TaskIsComplete() const;

 private:
  void OnOpen(const Payload& cardId) override;
  void Refresh() override;

  std::vector<Owned<PpCardTaskItemPrefab>> tasks_;
};

}  // namespace velomir
