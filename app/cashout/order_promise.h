#pragma once

#include <string>

#include "framework/ui/countdown.h"

namespace velomir {

// What the form of an order says about time: its promise, or, as an address gets one order a day, when the
// player's last one gets the next.
class OrderPromise : public Tracked {
 public:
  void Show(UiText& text, std::string promise);

 private:
  void Refresh();

  Ref<UiText> text_;
  std::string promise_;
  Countdown untilNextOrder_;
};

}  // namespace velomir
