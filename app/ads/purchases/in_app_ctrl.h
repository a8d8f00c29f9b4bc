#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Has the server use up what the player bought to be used at once: each piece one time, whenever the game was
// ended.
class InAppCtrl : public BaseCtrl {
 private:
  void AddListener() override;
  void ConsumePendingItems();
};

}  // namespace velomir
