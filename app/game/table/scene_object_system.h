#pragma once

#include "app/game/table/base_system.h"
#include "engine/scene/object.h"

namespace velomir {

// The table's background, and how table and display fit together.
class SceneObjectSystem : public BaseSystem {
 public:
  explicit SceneObjectSystem(GamePlayWorld& world) : BaseSystem(world) {}
  void CreateBackground();
  void SwitchBackground(int skin);
  // The piles hang from the top of the display, and columns end above the lower controls. Costs nothing while
  // the display is the same.
  void Fit();

 private:
  void FitBackground();

  Ref<SceneObject> background_;
  Vec2 fittedTo_;
};

}  // namespace velomir
