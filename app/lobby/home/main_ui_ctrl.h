#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Keeps things in order around the main screen: won challenges, new days, and the player's coming and going.
class MainUICtrl : public BaseUICtrl {
 public:
  void AddListener() override;
  void OpenUI(const Payload&) override {}
  void CloseUI(const Payload&) override {}

 private:
  void OnDailyChallengeWin();
  void OnNewDay();
  void OnAppFocusTrue();
  void OnAppFocusFalse();
};

}  // namespace velomir
