#pragma once

#include "engine/draw/painter.h"
#include "engine/scene/component.h"

namespace velomir {

// One line over the game with the frame rate and the memory, red from the first error on.
class AssistAppProfiler : public Component {
 public:
  AssistAppProfiler() = default;
  AssistAppProfiler(const AssistAppProfiler&) = delete;

  void OnStart() override;
  void OnUpdate() override;

 private:
  void Draw(Painter& painter);

  TextBlock viewText_;
  float deltaTime_ = 0;
};

}  // namespace velomir
