#pragma once

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"

namespace velomir {

class MapEntity;

// Where cards may go, and everything that follows when one goes there.
class FindWaySystem : public BaseSystem {
 public:
  explicit FindWaySystem(GamePlayWorld& world) : BaseSystem(world) {}

  // Whether the player may take a card: it lies face up, and outside the columns nothing lies on it.
  static bool CanPickCard(const CardEntity& card);
  // A column's lowest king would only change places with an empty column.
  static bool IsAtHome(const CardEntity& card);
  static bool CanGo(const CardEntity& card, const MapEntity& to);
  // A tapped card goes to a foundation or else to a column, the first from the left that takes it. One that
  // can't go anywhere shakes.
  void AutoMoveCard(CardEntity& card);
  // A dragged card goes to the pile on which its middle was dropped. False when none takes it.
  bool TryDropCard(CardEntity& card, Vec3 place);
  // Moves a card with those on it, as the player's next step.
  void MoveCardTo(CardEntity& card, MapEntity& to);

 private:
  // Scores a move that has ended, turns up the card that lay below, and looks whether the round has ended.
  void FinishMove(CardEntity& card, MapEntity& from);
  MapEntity* FindTarget(const CardEntity& card) const;
  void OpenExposedCard(CardEntity& card);
  void OnCardOpened();
};

}  // namespace velomir
