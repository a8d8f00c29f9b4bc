#pragma once

#include <vector>

#include "app/boot/events.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Finds out at each login whether the server's day is a new one, and tells so: at once for the record, and
// once the game is on screen for the features.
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
