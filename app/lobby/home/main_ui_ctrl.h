#pragma once

#include "app/lobby/home/main_ui.h"

namespace velomir {

// The phone's back key leads from the table to the main screen and back. It also keeps things in order around
// it: won challenges, new days, and the player's coming and going.
class MainUICtrl : public ScreenCtrl<MainUI> {
 public:
  void AddListener() override;

 private:
  void OnBackKey();
  void OnDailyChallengeStart();
  void OnDailyChallengeWin();
  void OnDisposeDailyPreferences();
  void OnBack();
  void OnAppFocusTrue();
  void OnAppFocusFalse();
};

}  // namespace velomir
