#pragma once

#include <cstddef>

#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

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

// Greets the player with what can be claimed: two pop-ups at most, one after the other. The rest waits behind
// its red dots, and for a later start. Each comes when the cards lie and none has been moved, and nothing
// else is open. It is over when it is gone, or when it raises NextGameStartProcess. Invited friends are
// counted for the tasks here too.
class CommonInitCtrl : public BaseCtrl {
 public:
  void AddListener() override;

 private:
  void OnGameStartProcess();
  void OnNextGameStartProcess() { isAsked_ = false; }
  void Look();
  void Greet();
  void ShowNext();
  void FinishStep();
  void OnInviteCountChange(int count);
  void OnGameStart();

  Ref<TimerInfo> timer_;
  std::size_t next_ = 0;  // the pop-up after the last one
  int count_ = 0;         // of those that came
  bool isAsked_ = false;  // a pop-up was asked for and hasn't said that it is over
  bool isSeen_ = false;   // and it has come
  bool hasStarted_ = false;
};

}  // namespace velomir
