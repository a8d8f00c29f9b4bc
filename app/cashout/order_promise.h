#pragma once

#include <string>

#include "framework/ui/countdown.h"
#include "screens/common.h"

namespace velomir {

// What the form of an order says beside its button: a promise about time or, as an address gets one order a
// day, when the player's last one gets the next. After that, what became of the order, until the next try.
class OrderPromise : public Tracked {
 public:
  void Show(AnswerCom& answer, std::string promise);
  void ShowRefusal(const std::string& reason);
  void ShowDelay();
  void Refresh();

 private:
  void ShowText(int state, const std::string& text);

  Ref<AnswerCom> answer_;
  std::string promise_;
  Countdown untilNextOrder_;
};

}  // namespace velomir
