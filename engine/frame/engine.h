#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/event.h"
#include "engine/base/global.h"
#include "engine/draw/display_event.h"
#include "engine/draw/painter.h"

namespace velomir {

// The loop that everything runs in. One frame, in order: input, fixed steps, hooks, routines, tweens, late
// hooks, destruction, drawing, and what waits for the frame's end.
class Engine {
 public:
  static Engine& Get() { return Globals::Get<Engine>(); }

  // Runs frames until somebody quits. The clock is real.
  void Run();
  // One frame that lasts so many seconds: the tests' clock.
  void Step(float seconds);
  void Quit() { isRunning_ = false; }

  // Called in every frame before the scene's own hooks.
  Event<> onFrame;
  // Draws above the world, in this order: screens and what lies over them.
  Event<Painter&> onDraw;
  Event<const DisplayEvent&> onKey;

 private:
  void Handle(const DisplayEvent& event);
  void StepFixed(float seconds);
  void Draw();

  Painter painter_;
  float fixedRest_ = 0;
  bool isRunning_ = false;
};

}  // namespace velomir
