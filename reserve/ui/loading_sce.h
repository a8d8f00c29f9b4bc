#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// A loading screen for a scene of its own: it counts to 100 in 3.5 seconds and then loads the next one.
class LoadingSce : public Component {
 public:
  static constexpr const char* kNextScene = "Resources/Scenes/Level";

  Callback<float> slider;                 // up to 100
  Callback<const std::string&> loadText;  // what it says
  Callback<const std::string&> loadScene;

  void OnStart() override;
  void OnDestroyed() override {
    if (ticks_) ticks_->Dispose();
  }
  void SetProgress(float value);

 private:
  static constexpr int kTicks = 35;
  void OnTick(TimerInfo& timer);
  Ref<TimerInfo> ticks_;
};

}  // namespace velomir
