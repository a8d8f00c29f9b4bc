#pragma once

#include "app/game/base_system.h"
#include "app/game/card_entity.h"

namespace velomir {

// Light and sparks on the table. Each effect is an object of its own that ends by itself.
class TableEffects : public BaseSystem {
 public:
  explicit TableEffects(GamePlayWorld& world) : BaseSystem(world) {}

  // The outline of a hint around cards that lie on one another, given by the places of the first and the
  // last. It pulses twice, and goes a way with them.
  void AddGlow(Vec3 first, Vec3 last, Vec3 way = {});
  void RemoveGlow();
  // The burst of the magic wand.
  void PlayMagicTap(const CardEntity& card, Callback<> onOver);

 private:
  Ref<SceneObject> glow_;
};

}  // namespace velomir
