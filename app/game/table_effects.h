#pragma once

#include "app/game/base_system.h"
#include "app/game/card_entity.h"

namespace velomir {

// Light and sparks on the table. Each effect is an object of its own that ends by itself.
class TableEffects : public BaseSystem {
 public:
  explicit TableEffects(GamePlayWorld& world) : BaseSystem(world) {}

  // The outline of a hint around cards that lie on one another.
  void AddGlow(const Cards& cards);
  void RemoveGlow();
  // The burst of the magic wand.
  void PlayMagicTap(const CardEntity& card, Callback<> onOver);

 private:
  Ref<SceneObject> glow_;
};

}  // namespace velomir
