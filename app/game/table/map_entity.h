#pragma once

#include <vector>

#include "app/game/table/card_entity.h"

namespace velomir {

// A pile: a place on the table and the cards that lie there, which are the children of its object.
class MapEntity : public Component {
 public:
  MapEntity(MapType mapType, int sibling) : mapType(mapType), sibling(sibling) {}
  MapEntity(const MapEntity&) = delete;

  const MapType mapType;
  const int sibling;  // among the piles of its kind, from the left

  int GetCount() const { return GetObject().GetChildCount(); }
  bool IsEmpty() const { return GetCount() == 0; }
  CardEntity& GetCard(int index) const { return *GetObject().GetChild(index)->Get<CardEntity>(); }
  CardEntity* TopCard() const { return IsEmpty() ? nullptr : &GetCard(GetCount() - 1); }
  Cards GetCards() const;  // from below

  // Whether the rules let a card lie on the top card. Only single cards may go to a foundation.
  virtual bool CanTake(const CardEntity&) const { return false; }
  // Where its cards rest, from below.
  virtual std::vector<Vec3> GetSlots() const { return std::vector<Vec3>(GetCount()); }
  // Where one more card would lie.
  Vec3 GetNextSlot() const;
  // Lets all cards go where they belong.
  void SettleCards(float duration = FightConst::MOVE_ANIM_TIME);

  // Cards right below another one aren't drawn: the soft edges of a whole pile would add up.
  void HideCovered();

  void OnCreated() override;
};

// Takes the Ace of any suit, then the others of that suit one by one.
class FoundationEntity : public MapEntity {
 public:
  using MapEntity::MapEntity;
  bool CanTake(const CardEntity& card) const override;
};

// A column of the tableau: it takes kings, then lower cards in turning colours.
class DisplayEntity : public MapEntity {
 public:
  using MapEntity::MapEntity;
  // How far its cards may reach down. A longer column lies closer.
  float room = 5;

  bool CanTake(const CardEntity& card) const override;
  std::vector<Vec3> GetSlots() const override;
};

// The waste: cards turned from the stock, of which the last three can be told apart.
class StockWasterEntity : public MapEntity {
 public:
  using MapEntity::MapEntity;
  std::vector<Vec3> GetSlots() const override;
};

}  // namespace velomir
