#pragma once

#include <string>

#include "engine/ui/progress.h"
#include "engine/ui/text.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// Shows the time that is left until a moment of the server's clock, once a second:
//   countdown_.Show(*Com().text_time, GetText("Undo_Resting", "{}"), endTime, {this, &UndoUI::OnFree});
class Countdown : public Tracked {
 public:
  ~Countdown() override { Stop(); }

  // `onOver` runs at once when the moment has passed.
  void Show(UiText& text, const std::string& sentence, std::int64_t endTime, Callback<> onOver = {});
  // The bar empties; a whole one is that many seconds long.
  void Show(UiProgress& bar, std::int64_t length, std::int64_t endTime, Callback<> onOver = {});
  // Shows nothing.
  void Wait(std::int64_t endTime, Callback<> onOver) { Start(endTime, {}, std::move(onOver)); }
  void Stop();

 private:
  void Start(std::int64_t endTime, Callback<std::int64_t> onSecond, Callback<> onOver);
  void Tick();

  Ref<TimerInfo> timer_;
  std::int64_t endTime_ = 0;
  Callback<std::int64_t> onSecond_;
  Callback<> onOver_;
};

}  // namespace velomir
