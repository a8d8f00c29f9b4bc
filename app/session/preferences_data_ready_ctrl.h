#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Finds out when the main scene opens, and at each later login, whether the server's day is a new one, and
// tells so. The record remembers the day in the same moment in which everybody else hears of it: a game that
// ends before gives the player their day at the next start.
class PreferencesDataReadyCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnPreferencesInited();
  void OnStart();
  void OnRelogin();
  void CheckNewDay();
};

}  // namespace velomir
