#include "app/game/table/stock_entity.h"

#include <algorithm>

#include "app/game/table/animate_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/input_system.h"
#include "app/game/table/save_system.h"
#include "app/game/table/ui_system.h"

namespace velomir {

bool StockEntity::OnPointer(PointerEvent& event) {
  return GamePlayWorld::Get()->inputSystem->OnStockPointer(event);
}

void StockEntity::DrawCards(int count, GamePlayWorld& world) {
  if (IsEmpty()) return Recycle(world);
  Turn(*this, std::min(count, GetCount()), *world.stockWaster, world);
}

void StockEntity::Recycle(GamePlayWorld& world) {
  MapEntity& waste = *world.stockWaster;
  if (!waste.IsEmpty()) Turn(waste, waste.GetCount(), *this, world);
}

void StockEntity::Turn(MapEntity& from, int count, MapEntity& to, GamePlayWorld& world) {
  SaveSystem::Note("turn");
  world.saveSystem->SaveStep();
  world.SetRoundType(RoundType::Action);
  Cards cards = from.GetCards();
  cards.erase(cards.begin(), cards.end() - count);
  std::reverse(cards.begin(), cards.end());
  for (CardEntity* card : cards) world.animateSystem->FlipCard(*card);
  const auto finish = [&world, isDrawn = &from == this] {
    if (isDrawn) world.uiSystem->SendScore(*world.stockWaster->TopCard(), StepType::WasteOpen);
    world.uiSystem->CountMove();
    world.saveSystem->EndStep();
  };
  world.animateSystem->MoveCards(cards, to, {this, finish});
}

}  // namespace velomir
