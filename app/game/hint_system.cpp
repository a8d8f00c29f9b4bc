#include "app/game/hint_system.h"

#include <algorithm>

#include "app/boot/events.h"
#include "app/game/animate_system.h"
#include "app/game/find_way_system.h"
#include "app/game/game_play_world.h"
#include "app/game/save_system.h"
#include "app/game/stock_entity.h"
#include "app/game/table_effects.h"
#include "app/game/ui_system.h"

namespace velomir {
namespace {

constexpr float kHintTime = 1;

// Whether a move between columns leads anywhere: it turns a card up, frees one for a foundation, or empties
// the column.
bool IsUseful(const HintInformation& hint, const GamePlayWorld& world) {
  const MapEntity& from = hint.card->GetMapEntity();
  if (from.mapType != MapType::display || hint.destParent->mapType != MapType::display) return true;
  const int index = hint.card->GetIndex();
  if (index == 0) return true;
  const CardEntity& below = from.GetCard(index - 1);
  return !below.isFront || std::any_of(world.foundations.begin(), world.foundations.end(),
                                       [&](const auto& foundation) { return foundation->CanTake(below); });
}

}  // namespace

std::deque<HintInformation> HintSystem::BuildHints(HintType type) const {
  std::deque<HintInformation> hints;
  const auto add = [&](CardEntity& card, const auto& maps) {
    for (const auto& map : maps) {
      if (map->CanTake(card)) hints.push_back({&card, map});
    }
  };
  if (type == HintType::magic) {
    for (const auto& column : world.displays) {
      for (CardEntity* card : column->GetCards()) {
        if (!card->isFront) add(*card, world.foundations);
      }
    }
    for (CardEntity* card : world.stock->GetCards()) add(*card, world.foundations);
    return hints;
  }
  if (CardEntity* turned = world.stockWaster->TopCard()) {
    add(*turned, world.foundations);
    add(*turned, world.displays);
  }
  for (const auto& column : world.displays) {
    if (!column->IsEmpty()) add(*column->TopCard(), world.foundations);
  }
  for (const auto& column : world.displays) {
    for (CardEntity* card : column->GetCards()) {
      if (card->isFront && !FindWaySystem::IsAtHome(*card)) add(*card, world.displays);
    }
  }
  std::stable_partition(hints.begin(), hints.end(), [&](const auto& hint) { return IsUseful(hint, world); });
  return hints;
}

void HintSystem::RequestHint(HintType type) {
  if (type == HintType::magic) {
    const auto moves = BuildHints(type);
    return moves.empty() ? TipNoHint() : PlayMagic(moves.front());
  }
  if (hints_.empty()) hints_ = BuildHints(type);
  if (!hints_.empty()) {
    PlayHint(hints_.front());
    hints_.pop_front();
  } else if (!world.stock->IsEmpty()) {
    HighlightStock();
  } else {
    TipNoHint();
  }
}

void HintSystem::TipNoHint() {
  Raise(UICtrlMsg::C_OpenTipsUI, "No More Hints!");
}

// --- Showing a move. Nothing changes on the table: the cards only seem to go.

void HintSystem::PlayHint(const HintInformation& hint) {
  world.SetRoundType(RoundType::FadeLight);
  world.animateSystem->ShowMove(hint.card->GetRun(), *hint.destParent);
  world.effects->AddGlow(hint.card->GetRun());
  shown_ = &hint.card->GetMapEntity();
  end_ = Tween::Wait(&world, FightConst::MOVE_ANIM_TIME + kHintTime, {this, &HintSystem::StopHint});
}

void HintSystem::HighlightStock() {
  world.SetRoundType(RoundType::FadeLight);
  world.effects->AddGlow({world.stock->TopCard()});
  end_ = Tween::Wait(&world, kHintTime, {this, &HintSystem::StopHint});
}

void HintSystem::StopHint() {
  if (world.GetRoundType() != RoundType::FadeLight) return;
  if (end_) end_->Kill();
  world.effects->RemoveGlow();
  if (const auto map = std::exchange(shown_, nullptr)) map->SettleCards();
  world.SetRoundType(RoundType::Peace);
}

// --- The magic wand

void HintSystem::PlayMagic(const HintInformation& hint) {
  Raise(GamePlayUIModelMsg::UIEvent_Magic_Tip, true);
  world.saveSystem->SaveStep();
  world.SetRoundType(RoundType::Action);
  magic_ = hint;
  world.effects->PlayMagicTap(*hint.card, {this, &HintSystem::OpenMagicCard});
  world.uiSystem->NotifyMagicUsed();
}

void HintSystem::OpenMagicCard() {
  CardEntity& card = *magic_.card;
  const bool isInColumn = card.GetMapEntity().mapType == MapType::display;
  world.uiSystem->ScoreCard(card, isInColumn ? StepType::DisplayOpen : StepType::WasteOpen, true);
  world.animateSystem->FlipCard(card, {this, &HintSystem::MoveMagicCard});
}

void HintSystem::MoveMagicCard() {
  const MapType from = magic_.card->GetMapEntity().mapType;
  world.animateSystem->MoveCards({magic_.card.Get()}, *magic_.destParent,
                                 {this, [=, this] { EndMagic(from); }});
}

void HintSystem::EndMagic(MapType from) {
  world.uiSystem->ScoreMove(*magic_.card, from, MapType::foundation);
  world.uiSystem->CountMove();
  Raise(GamePlayUIModelMsg::UIEvent_Magic_Tip, false);
  if (!world.saveSystem->CheckWin()) world.saveSystem->EndStep();
}

}  // namespace velomir
