#pragma once

#include "app/protocol/login.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Finds out when the main scene opens, and at each later login, whether the server's day is a new one, and
// tells so. Daily tasks begin anew with the date where the player is, which may change while they play. The
// record remembers the day in the same moment in which everybody else hears of it: a game that ends before
// gives the player their day at the next start.
class PreferencesDataReadyCtrl : public BaseCtrl {
 public:
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&PreferencesDataReadyCtrl::OnHeartbeat); }

 private:
  void OnPreferencesInited();
  void OnStart();
  void OnRelogin();
  void OnHeartbeat(const S2C_heartbeat& message);
  void CheckNewDay();
  void CheckNewDate();
};

}  // namespace velomir
