#include "engine/frame/engine.h"

#include "engine/base/clock.h"
#include "engine/base/disposed.h"
#include "engine/base/guard.h"
#include "engine/base/main_queue.h"
#include "engine/draw/display.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/world.h"
#include "engine/time/routine.h"
#include "engine/time/time.h"
#include "engine/time/tween.h"
#include "engine/ui/input.h"

namespace velomir {

void Engine::Run() {
  isRunning_ = true;
  double before = Clock::Seconds();
  while (isRunning_) {
    const double now = Clock::Seconds();
    Step(static_cast<float>(now - std::exchange(before, now)));
  }
  World::Get().TellQuit();
}

void Engine::Step(float seconds) {
  Time& time = Time::Get();
  time.Advance(seconds);
  World& world = World::Get();
  for (const DisplayEvent& event : Display::TakeEvents()) Guarded("Engine", [&] { Handle(event); });
  PointerSystem::Get().Step();
  StepFixed(time.delta);
  MainQueue::Run();
  onFrame();
  world.StepStart();
  world.StepUpdate();
  Routine::StepAll(false);
  Tween::StepAll(time.delta, time.realDelta);
  world.StepLate();
  world.DestroyDoomed();
  Disposed::Free();
  Draw();
  // Whoever waited for the frame's end may still save what was drawn.
  Routine::StepAll(true);
  Display::Present();
  world.DestroyDoomed();
  Disposed::Free();
}

void Engine::StepFixed(float seconds) {
  fixedRest_ += seconds;
  for (; fixedRest_ >= Time::kFixedStep; fixedRest_ -= Time::kFixedStep) {
    ++Time::Get().fixedSteps;
    World::Get().StepFixed();
  }
}

void Engine::Draw() {
  if (!Display::IsOpen()) return;
  painter_.Begin();
  World::Get().Draw(painter_);
  onDraw(painter_);
  painter_.End();
}

void Engine::Handle(const DisplayEvent& event) {
  using Type = DisplayEvent::Type;
  PointerSystem& pointers = PointerSystem::Get();
  World& world = World::Get();
  // Typed letters go to the field that has the focus.
  if (UiInput::TakeEvent(event)) return;
  switch (event.type) {
    case Type::PointerDown:
      return pointers.Press(event.pointer, event.position);
    case Type::PointerMove:
      return pointers.Move(event.pointer, event.position);
    case Type::PointerUp:
      return pointers.Release(event.pointer, event.position);
    case Type::Wheel:
      return pointers.Scroll(event.position, event.wheel);
    case Type::KeyDown:
    case Type::KeyUp:
    case Type::Text:
      return onKey(event);
    case Type::FocusGained:
      return world.TellFocus(true);
    case Type::FocusLost:
      return world.TellFocus(false);
    case Type::Paused:
      return pointers.CancelAll(), world.TellPause(true);
    case Type::Resumed:
      return world.TellPause(false);
    case Type::Resized:
      return;
    case Type::Quit:
      return Quit();
  }
}

}  // namespace velomir
