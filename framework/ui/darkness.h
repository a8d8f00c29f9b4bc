#pragma once

#include <vector>

#include "engine/time/tween.h"
#include "engine/ui/component.h"
#include "engine/ui/graph.h"

namespace velomir {

// Lies beneath a dialog: darkens what is behind it, and keeps touches away from there.
class UIMask : public UiGraph {
 public:
  static constexpr float kFadeTime = 0.2f;

  // Softly, until that share of its colour is there.
  Tween* Fade(float share, float seconds = kFadeTime);
  // Its dialog has gone.
  void Leave();

 private:
  friend class Darkness;
  Color whole_;  // if it were alone
  float share_ = 0;
  bool isLeaving_ = false;
};

// Makes it as dark beneath several dialogs as beneath one, also while one follows another.
class Darkness {
 public:
  UIMask& Add(UiComponent& layer, Color color);
  // A screen comes into sight. Masks that are leaving fade behind a dialog, or they would darken it, and in
  // front of a page, or it would shine up.
  void Receive(const UiObject& newest, bool isPage);
  // Once a frame.
  void Share();
  // How much of it reaches what lies beneath all dialogs.
  float GetLight() const { return light_; }

 private:
  std::vector<Ref<UIMask>> masks_;
  float light_ = 1;
};

}  // namespace velomir
