#include "app/game/table/undo_system.h"

#include "app/game/table/animate_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/save_system.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

// Those that lie on the first one go with it.
void NoteReturn(const CardEntity& card, const MapEntity& to, bool isCarried) {
  const MapEntity& from = card.GetMapEntity();
  const std::string& now = from.GetObject().name;
  const std::string& before = to.GetObject().name;
  LogUtil::Log("已找到UNDO对象:{}，当前父节点:{}，起点:{}，终点:{}，储存的起点:{}，储存的起点类型:{}",
               card.GetLogName(), now, before, now, before, static_cast<int>(to.mapType));
  if (isCarried) return LogUtil::Log("UNDO我已经被携带:{}，当前父节点:{}", card.GetLogName(), now);
  LogUtil::Log("..UNDO我需要回退:{}，起点:{}，终点:{}", card.GetLogName(), now, before);
}

}  // namespace

bool UndoSystem::CanUndo() const {
  return world.IsIdle() && world.saveSystem->GetStepCount() > 0;
}

void UndoSystem::Undo() {
  if (!CanUndo()) return;
  world.hintSystem->StopHint();
  SaveSystem::Note("undo");
  const SaveStepModel step = world.saveSystem->PopStep();
  PlayerGameData& data = *PlayerGameData::Instance();
  data.roundMoves = step.moves;
  data.roundScore = step.score;
  data.roundStakes = step.stakes;
  world.uiSystem->NotifyUndo();

  world.SetRoundType(RoundType::Action);
  const MapEntity* left = nullptr;  // by the last card
  for (const SaveCardModel& saved : step.cards) {
    CardEntity& card = *world.cardList[saved.cardID];
    const MapEntity& from = card.GetMapEntity();
    const bool isCarried = from.mapType == MapType::display && left == &from;
    left = &from == world.maps[saved.map].Get() ? nullptr : &from;
    if (left) NoteReturn(card, *world.maps[saved.map], isCarried);
    if (card.isFront != saved.isFront) {
      LogUtil::Log("..UNDO我需要翻转:{}", card.GetLogName());
      world.animateSystem->FlipCard(card);
    }
    // Pile by pile and from below: each card comes to lie on those that are back already.
    card.SetMapEntity(*world.maps[saved.map]);
  }
  for (const auto& map : world.maps) map->SettleCards();
  world.animateSystem->Follow(FightConst::MOVE_ANIM_TIME, {this, &UndoSystem::OnReturned});
}

void UndoSystem::OnReturned() {
  world.SetRoundType(RoundType::Peace);
}

}  // namespace velomir
