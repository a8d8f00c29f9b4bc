#pragma once

#include <vector>

#include "app/boot/events.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Finds out at each login whether a new day has begun, the player's own and the server's, and tells so: at
// once what the record needs, and once the game is on screen what the features do with it.
class PreferencesDataReadyCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnPreferencesInited();
  void OnRelogin();
  void OnGameStart();
  void CheckNewDay();

  std::vector<CtrlMsg> pendingEvents_;
};

}  // namespace velomir
