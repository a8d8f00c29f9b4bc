#pragma once

#include <cmath>

#include "engine/scene/object.h"
#include "engine/scene/renderers.h"

namespace velomir {

// Draws a card over the right others. Cards that lie still are drawn in the order of their piles. Above them
// are all that fly, the latest on top, and above these is what a finger holds. Those that leave a pile
// together are drawn as they lay there, and from a moment on as they will lie on the new one: when a card
// that turns over stands edge-on.
class CardRenderer : public SpriteRenderer {
 public:
  void LieStill();
  void LieInHand();
  // Before it gets another pile. It is seen on the last one until it takes off.
  void Leave();
  bool IsStillToLeave() const { return std::isinf(joinsAt_); }
  void TakeOff(double time);
  // In every frame of a flight.
  void FlyOn();
  // Above all that lie still or fly already, but for those that leave the same pile and lie on it there.
  void Raise();

 private:
  const SceneObject* GetPile() const { return GetObject().GetParent(); }
  int GetIndex() const { return GetObject().GetSiblingIndex(); }
  bool IsRaised() const;

  Ref<SceneObject> left_;  // the last pile
  int orderThere_ = 0;
  double joinsAt_ = 0;  // the new one; never, while it is still to leave
};

}  // namespace velomir
