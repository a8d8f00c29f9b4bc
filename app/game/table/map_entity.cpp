#include "app/game/table/map_entity.h"

#include <algorithm>

#include "app/game/table/layout.h"

namespace velomir {

void MapEntity::OnCreated() {
  if (mapType == MapType::stockWaster) return;
  GetObject().Add<SpriteRenderer>("Sprite/Maps/" + std::to_string(static_cast<int>(mapType)));
}

Cards MapEntity::GetCards() const {
  Cards cards;
  for (int i = 0; i < GetCount(); ++i) cards.push_back(&GetCard(i));
  return cards;
}

Vec3 MapEntity::GetNextSlot() const {
  if (IsEmpty() || mapType != MapType::display) return {};
  return GetSlots().back() - Vec3(0, FightConst::DISPLAY_SPACING);
}

void MapEntity::SettleCards(float duration) {
  const std::vector<Vec3> slots = GetSlots();
  for (int i = 0; i < GetCount(); ++i) GetCard(i).GlideTo(slots[i], duration);
  HideCovered();
}

void MapEntity::HideCovered() {
  const SceneObject* above = nullptr;  // the nearest that lies still
  for (int i = GetCount() - 1; i >= 0; --i) {
    CardEntity& card = GetCard(i);
    if (card.IsStillToLeave()) continue;  // it is seen where it was
    const SceneObject& object = card.GetObject();
    card.GetRenderer().SetEnabled(!above || above->GetLocalPosition() != object.GetLocalPosition());
    if (!card.IsMoving()) above = &object;
  }
}

bool FoundationEntity::CanTake(const CardEntity& card) const {
  const CardEntity* top = TopCard();
  if (!top) return card.cardValue == CardValue::Ace;
  return card.cardColor == top->cardColor && ValueOf(card.cardID) == ValueOf(top->cardID) + 1;
}

bool DisplayEntity::CanTake(const CardEntity& card) const {
  const CardEntity* top = TopCard();
  if (!top) return card.cardValue == CardValue::King;
  return top->isFront && card.isRed != top->isRed && ValueOf(card.cardID) + 1 == ValueOf(top->cardID);
}

std::vector<Vec3> DisplayEntity::GetSlots() const {
  const Cards cards = GetCards();
  if (cards.empty()) return {};
  const int faceUp = static_cast<int>(
      std::count_if(cards.begin(), cards.end() - 1, [](const CardEntity* card) { return card->isFront; }));
  const int faceDown = static_cast<int>(cards.size()) - 1 - faceUp;
  const float free = room - faceDown * FightConst::DISPLAY_BACK_SPACING;
  const float spacing =
      std::clamp(free / std::max(1, faceUp), FightConst::DISPLAY_TIGHT_SPACING, FightConst::DISPLAY_SPACING);
  std::vector<Vec3> slots;
  float y = 0;
  for (const CardEntity* card : cards) {
    slots.push_back({0, y});
    y -= card->isFront ? spacing : FightConst::DISPLAY_BACK_SPACING;
  }
  return slots;
}

std::vector<Vec3> StockWasterEntity::GetSlots() const {
  std::vector<Vec3> slots;
  for (int below = GetCount() - 1; below >= 0; --below) {
    slots.push_back({-FightConst::WASTER_SPACING * std::min(below, 2), 0});
  }
  return slots;
}

}  // namespace velomir
