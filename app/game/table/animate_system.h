#pragma once

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"
#include "engine/base/callback.h"

namespace velomir {

// The motions of cards. The cards lie where they go from the start; when a motion is over, the callback runs.
// A player who goes on earlier needn't wait for it.
class AnimateSystem : public BaseSystem {
 public:
  explicit AnimateSystem(GamePlayWorld& world) : BaseSystem(world) {}

  // Puts cards on top of a pile, in their order.
  void MoveCards(const Cards& cards, MapEntity& to, Callback<> onArrived = {});
  // Lets cards seem to lie elsewhere, while they stay in their pile.
  void ShowCards(const Cards& cards, Vec3 way);
  // Turns a card over; its picture changes while it stands edge-on.
  void FlipCard(CardEntity& card, float delay = 0);
  // Says that these cards can't go anywhere.
  void ShakeCards(const Cards& cards);
  void GrowCards(const Cards& cards);
  void ShrinkCards(const Cards& cards);

  // Runs a callback when the motion that has just begun is over.
  void Follow(float duration, Callback<> next);
  // Runs it, and what follows from it, now. The cards are still seen on their way.
  void Hurry();

  // Ends everything that is going on, without its callbacks. Only cards that fly or turn do so to the end.
  void StopAllAnimations();

 private:
  void LiftCards(const Cards& cards);

  Ref<Tween> next_;
};

}  // namespace velomir
