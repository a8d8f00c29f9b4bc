#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/item_view.h"
#include "screens/PpCard.h"

namespace velomir {

// One of the things that a card takes.
class PpCardTaskItem : public ItemView<ConditionRowCom> {
 public:
  void Refresh() override;
};

// What a later card takes. Opened with its id.
class PpCardTaskPrefab : public BaseDialog<PpCardTaskCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTaskPrefab;

 private:
  void OnBind() override;
  void OnOpen(const Payload& cardId) override;
};

}  // namespace velomir
