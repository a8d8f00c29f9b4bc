#pragma once

#include "app/game/table/map_entity.h"

namespace velomir {

class GamePlayWorld;

// The cards that are turned onto the waste.
class StockEntity : public MapEntity {
 public:
  using MapEntity::MapEntity;
  // Turns cards from the top, or takes the waste back when none is left.
  void DrawCards(int count, GamePlayWorld& world);
  bool OnPointer(PointerEvent& event) override;

 private:
  void Recycle(GamePlayWorld& world);
  // Turns cards over one by one onto another pile, as the player's next step.
  void Turn(MapEntity& from, int count, MapEntity& to, GamePlayWorld& world);
};

}  // namespace velomir
