#include "reserve/ui/loading_sce.h"

namespace velomir {

void LoadingSce::OnStart() {
  ticks_ = TimerUtil::GamePlayTimer()->AddRepeatTimer(0.1f, kTicks, {this, &LoadingSce::OnTick});
}

void LoadingSce::OnTick(TimerInfo& timer) {
  if (timer.repeatCount <= 0) loadScene(kNextScene);
  SetProgress(static_cast<float>((kTicks - timer.repeatCount) * 100 / kTicks));
}

void LoadingSce::SetProgress(float value) {
  if (value > 0 && value <= 100) slider(value);
  loadText("Loading..." + std::to_string(static_cast<int>(value)));
}

}  // namespace velomir
