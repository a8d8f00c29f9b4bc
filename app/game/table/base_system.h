#pragma once

#include "framework/core/module.h"

namespace velomir {

class GamePlayWorld;

// One of the jobs on the card table. A system lives as long as its world and acts when it is called.
class BaseSystem : public Module {
 protected:
  explicit BaseSystem(GamePlayWorld& world) : world(world) {}
  GamePlayWorld& world;
};

}  // namespace velomir
