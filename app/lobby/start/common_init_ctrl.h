#pragma once

#include <cstddef>

#include "framework/core/base_ctrl.h"

namespace velomir {

// Which pop-ups may greet the player when the main scene opens.
struct StartPopupSwitches {
  static constexpr bool signInStep = true;
  static constexpr bool checkInStep = false;  // the two calendars never come together
  static constexpr bool offlineStep = true;   // reminders promise it
  static constexpr bool subscribeStep = false;
  static constexpr bool referralCodeStep = true;
  static constexpr bool raffleStep = true;
};

// Greets the player with one pop-up after another, those that have something to say. Each pop-up raises
// NextGameStartProcess when it closes. Invited friends are counted for the tasks here too.
class CommonInitCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnGameStartProcess();
  void OnPopupClosed();
  void ShowNext();
  void OnInviteCountChange(int count);
  void OnGameStart();

  std::size_t next_ = 0;    // the pop-up after the last one
  bool isWaiting_ = false;  // for a pop-up to close
};

}  // namespace velomir
