#include "framework/ui/countdown.h"

#include <algorithm>

#include "framework/core/date_time_mgr.h"

namespace velomir {

void Countdown::Show(UiText& text, const std::string& sentence, std::int64_t endTime, Callback<> onOver) {
  UiText* const shown = &text;
  const auto draw = [shown, sentence](std::int64_t left) {
    const auto gap = sentence.find("{}");
    std::string filled = sentence;
    if (gap != sentence.npos) filled.replace(gap, 2, DateTimeMgr::GetTimeLeftText(left));
    shown->SetText(filled);
  };
  Start(endTime, {shown, draw}, std::move(onOver));
}

void Countdown::Show(UiProgress& bar, std::int64_t length, std::int64_t endTime, Callback<> onOver) {
  UiProgress* const shown = &bar;
  const float second = length > 0 ? 100.f / static_cast<float>(length) : 0;
  const auto draw = [shown, second](std::int64_t left) {
    shown->SetValue(static_cast<float>(left) * second);
  };
  Start(endTime, {shown, draw}, std::move(onOver));
}

void Countdown::Start(std::int64_t endTime, Callback<std::int64_t> onSecond, Callback<> onOver) {
  Stop();
  endTime_ = endTime;
  onSecond_ = std::move(onSecond);
  onOver_ = std::move(onOver);
  timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(1, {this, &Countdown::Tick});
  Tick();
}

void Countdown::Stop() {
  if (timer_) timer_->Dispose();
  timer_ = nullptr;
}

void Countdown::Tick() {
  const std::int64_t left = std::max<std::int64_t>(0, DateTimeMgr::GetServerCurrTimeInterval(endTime_));
  onSecond_(left);
  if (left > 0) return;
  Stop();
  std::exchange(onOver_, {})();
}

}  // namespace velomir
