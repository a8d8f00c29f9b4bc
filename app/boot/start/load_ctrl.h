#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Prepares the player's data whenever the main scene opens, then starts what greets the player there.
class LoadCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnGameStartBefore();
};

}  // namespace velomir
