#pragma once

#include "app/game/table/base_system.h"
#include "app/game/table/game_play_define.h"

namespace velomir {

// Makes the cards and piles, once for all rounds.
class EntitySystem : public BaseSystem {
 public:
  explicit EntitySystem(GamePlayWorld& world) : BaseSystem(world) {}
  void CreateMaps();
  void CreateCards();
  // Back to what they are at the start of a round: face down, in the player's skins.
  void ResetCardsInfor();

 private:
  template<class Map>
  Map& CreateMap(MapType mapType, int sibling, Vec3 place);
};

}  // namespace velomir
