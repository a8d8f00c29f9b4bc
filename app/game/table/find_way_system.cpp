#include "app/game/table/find_way_system.h"

#include <algorithm>

#include "app/game/table/animate_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/save_system.h"
#include "app/game/table/ui_system.h"

namespace velomir {
namespace {

// A pile reaches down to where one more card would lie.
bool IsOn(Vec3 place, const MapEntity& map) {
  const Vec3 upper = map.GetObject().GetPosition(), lower = upper + map.GetNextSlot();
  return std::abs(place.x - upper.x) < FightConst::CARD_WIDTH / 2 &&
         place.y - upper.y < FightConst::CARD_HEIGHT / 2 && lower.y - place.y < FightConst::CARD_HEIGHT / 2;
}

}  // namespace

bool FindWaySystem::CanPickCard(const CardEntity& card) {
  const MapType map = card.GetMapEntity().mapType;
  return card.isFront && map != MapType::stock && (map == MapType::display || card.IsTop());
}

bool FindWaySystem::IsAtHome(const CardEntity& card) {
  return card.cardValue == CardValue::King && card.GetMapEntity().mapType == MapType::display &&
         card.GetIndex() == 0;
}

bool FindWaySystem::CanGo(const CardEntity& card, const MapEntity& to) {
  return to.CanTake(card) && (to.mapType != MapType::foundation || card.IsTop());
}

MapEntity* FindWaySystem::FindTarget(const CardEntity& card) const {
  for (const auto& foundation : world.foundations) {
    if (CanGo(card, *foundation)) return foundation.Get();
  }
  if (IsAtHome(card)) return nullptr;
  for (const auto& column : world.displays) {
    if (CanGo(card, *column)) return column.Get();
  }
  return nullptr;
}

void FindWaySystem::AutoMoveCard(CardEntity& card) {
  if (MapEntity* target = FindTarget(card)) {
    MoveCardTo(card, *target);
  } else {
    world.animateSystem->ShakeCards(card.GetRun());
  }
}

bool FindWaySystem::TryDropCard(CardEntity& card, Vec3 place) {
  // Piles have no place in common: it is on one of them, which may be its own, or on none.
  const auto target = std::find_if(world.maps.begin(), world.maps.end(),
                                   [&](const auto& map) { return CanGo(card, *map) && IsOn(place, *map); });
  if (target == world.maps.end()) return false;
  MoveCardTo(card, **target);
  return true;
}

void FindWaySystem::MoveCardTo(CardEntity& card, MapEntity& to) {
  const Ref<CardEntity> moved = &card;
  const Ref<MapEntity> from = &card.GetMapEntity();
  SaveSystem::Note("move {} {}", card.cardID, to.GetObject().name);
  world.saveSystem->SaveStep();
  world.SetRoundType(RoundType::Action);
  world.animateSystem->MoveCards(card.GetRun(), to, {this, [=, this] { FinishMove(*moved, *from); }});
}

void FindWaySystem::FinishMove(CardEntity& card, MapEntity& from) {
  world.uiSystem->ScoreMove(card, from.mapType, card.GetMapEntity().mapType);
  world.uiSystem->CountMove();
  CardEntity* exposed = from.mapType == MapType::display ? from.TopCard() : nullptr;
  if (exposed && !exposed->isFront) {
    OpenExposedCard(*exposed);
  } else {
    world.saveSystem->EndStep();
  }
}

void FindWaySystem::OpenExposedCard(CardEntity& card) {
  world.SetRoundType(RoundType::Rotate);
  world.uiSystem->ScoreCard(card, StepType::DisplayOpen);
  world.animateSystem->FlipCard(card);
  world.animateSystem->Follow(2 * FightConst::STOCK_ANIM_TIME, {this, &FindWaySystem::OnCardOpened});
}

void FindWaySystem::OnCardOpened() {
  if (!world.saveSystem->CheckWin()) world.saveSystem->EndStep();
}

}  // namespace velomir
