#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Tells players once how their orders have gone on: what was decided while the game was closed greets them at
// the next start, and what comes while they play is told in passing.
class OrderNewsCtrl : public BaseCtrl {
 private:
  void AddListener() override;
  void OnGameStart();
  void AskForOrders();
  void OnGreeted();
  void TellInPassing();
  void Greet();

  bool hasGreeted_ = false;  // the start-up sequence is over
};

}  // namespace velomir
