#pragma once

#include "framework/ui/item_view.h"
#include "screens/common.h"

namespace velomir {

// The top of a full page: the way back, and the balances, which follow the player's.
class BackToolbar : public ItemView<ToolbarCom> {
 public:
  void AddListeners() override;
  void Refresh() override;

 private:
  void PublishAnchors();
};

}  // namespace velomir
