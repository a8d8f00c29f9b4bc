#include "app/game/table/hint_system.h"

#include <algorithm>

#include "app/base/events/round.h"
#include "app/config/text.h"
#include "app/game/table/animate_system.h"
#include "app/game/table/find_way_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/save_system.h"
#include "app/game/table/stock_entity.h"
#include "app/game/table/table_effects.h"
#include "app/game/table/ui_system.h"
#include "framework/core/app.h"

namespace velomir {
namespace {

constexpr float kHintTime = 1;
constexpr bool kByWand = true;

Cards TopOf(const MapEntity& map) {
  return map.IsEmpty() ? Cards{} : Cards{map.TopCard()};
}

}  // namespace

// Between columns, moving cards is worth it when it turns a card up, frees one for a foundation, or empties
// the column. One that covers another of the kind would lead to and fro.
bool HintSystem::IsUseful(const CardEntity& card, const MapEntity& to) const {
  const MapEntity& from = card.GetMapEntity();
  if (from.mapType != MapType::display || to.mapType != MapType::display || card.GetIndex() == 0) return true;
  const auto canGoUp = [&](const CardEntity& freed) {
    return std::any_of(world.foundations.begin(), world.foundations.end(),
                       [&](const auto& foundation) { return foundation->CanTake(freed); });
  };
  const CardEntity& below = from.GetCard(card.GetIndex() - 1);
  const CardEntity* covered = to.TopCard();
  return !below.isFront || (canGoUp(below) && !(covered && canGoUp(*covered)));
}

// In the order in which they are shown.
std::vector<Cards> HintSystem::GetCandidates(HintType type) const {
  Cards columns;
  for (const auto& column : world.displays) {
    const Cards cards = column->GetCards();
    columns.insert(columns.end(), cards.begin(), cards.end());
  }
  switch (type) {
    case HintType::hint:
      return {TopOf(*world.stockWaster), columns};
    case HintType::magic:
      return {columns, world.stock->GetCards()};
    default:
      return {world.stockWaster->GetCards(), world.stock->GetCards(), columns};
  }
}

bool HintSystem::IsPossible(HintType type, const CardEntity& card, const MapEntity& to) const {
  if (!to.CanTake(card)) return false;
  const bool isInColumn = card.GetMapEntity().mapType == MapType::display;
  if (type == HintType::magic) return to.mapType == MapType::foundation && !(isInColumn && card.isFront);
  return !isInColumn || (card.isFront && FindWaySystem::CanGo(card, to) && !FindWaySystem::IsAtHome(card));
}

std::deque<HintInformation> HintSystem::BuildHints(HintType type) const {
  std::deque<HintInformation> hints;
  const auto collect = [&](const Cards& cards, MapType to) {
    for (CardEntity* card : cards) {
      for (const auto& map : world.maps) {
        if (map->mapType == to && IsPossible(type, *card, *map))
          hints.push_back({card, map, IsUseful(*card, *map)});
      }
    }
  };
  for (const Cards& cards : GetCandidates(type)) {
    collect(cards, MapType::foundation);
    collect(cards, MapType::display);
  }
  std::stable_partition(hints.begin(), hints.end(), [](const auto& hint) { return hint.isUseful; });
  return hints;
}

void HintSystem::RequestHint(HintType type) {
  StopHint();
  if (type == HintType::magic) {
    const auto moves = BuildHints(type);
    return moves.empty() ? TipNoHint() : BeginMagic(moves.front());
  }
  DeadEnd& deadEnd = world.saveSystem->deadEnd;
  deadEnd.Look();
  if (hints_.empty()) hints_ = BuildHints(type);
  std::erase_if(hints_, [](const auto& hint) { return !hint.isUseful; });
  if (hints_.empty()) deadEnd.LookAhead();
  isAwaited_ = true;
  PlayAwaited();
}

void HintSystem::PlayAwaited() {
  const DeadEnd& deadEnd = world.saveSystem->deadEnd;
  const Move* way = deadEnd.GetWayOut();
  const bool isKnown = way || !hints_.empty() || !deadEnd.IsSearching();
  if (!isAwaited_ || !isKnown || !world.IsIdle()) return;
  isAwaited_ = false;
  if (GamePlayWorld::IsCovered()) return;  // the answer is that the round is lost
  if (way) return way->taps > 0 ? HighlightStock() : PlayHintMove(Find(*way));
  if (hints_.empty()) return deadEnd.CanGetOn() ? HighlightStock() : TipNoHint();
  const HintInformation hint = hints_.front();
  hints_.pop_front();
  PlayHintMove(hint);
}

void HintSystem::ClearHints() {
  hints_.clear();
  isAwaited_ = false;
}

HintInformation HintSystem::Find(Move move) const {
  const auto getCard = [&]() -> CardEntity* {
    if (move.from == kWaste) return world.stockWaster->TopCard();
    for (const auto& foundation : world.foundations) {
      CardEntity* top = foundation->TopCard();
      if (top && move.from == kFoundation + SuitOf(top->cardID)) return top;
    }
    const MapEntity& column = *world.displays.at(move.from);
    return &column.GetCard(column.GetCount() - move.cards);
  };
  CardEntity* card = getCard();
  if (move.to < kWaste) return {card, world.displays[move.to]};
  const auto takes = [&](const auto& foundation) { return foundation->CanTake(*card); };
  return {card, *std::find_if(world.foundations.begin(), world.foundations.end(), takes)};
}

void HintSystem::TipNoHint() {
  LogUtil::Log("显示无提示");
  App::ShowTipsUI(GetText("No_Hints"));
}

// --- Showing a move. Nothing changes on the table: the cards only seem to go.

void HintSystem::PlayHintMove(const HintInformation& hint) {
  const Cards cards = hint.card->GetRun();
  const MapEntity& to = *hint.destParent;
  const Vec3 first = cards.front()->GetObject().GetPosition(), last = cards.back()->GetObject().GetPosition();
  const Vec3 way = to.GetObject().GetPosition() + to.GetNextSlot() - first;
  world.animateSystem->ShowCards(cards, way);
  shown_ = hint;
  Highlight(first, last, way, FightConst::MOVE_ANIM_TIME + kHintTime);
}

HintInformation HintSystem::GetShown(const CardEntity& card) const {
  const bool isShown = shown_.card && &shown_.card->GetMapEntity() == &card.GetMapEntity() &&
                       shown_.card->GetIndex() <= card.GetIndex();
  return isShown ? shown_ : HintInformation{};
}

void HintSystem::HighlightStock() {
  const Vec3 place = world.stock->GetObject().GetPosition();
  Highlight(place, place, {}, kHintTime);
}

void HintSystem::Highlight(Vec3 first, Vec3 last, Vec3 way, float duration) {
  world.SetRoundType(RoundType::FadeLight);
  world.effects->AddGlow(first, last, way);
  end_ = Tween::Wait(&world, duration, {this, &HintSystem::StopHint});
}

void HintSystem::StopHint() {
  if (world.GetRoundType() != RoundType::FadeLight) return;
  if (end_) end_->Kill();
  world.effects->ReleaseGlow();
  if (const auto card = std::exchange(shown_, {}).card) card->GetMapEntity().SettleCards();
  world.SetRoundType(RoundType::Peace);
}

void HintSystem::Reset() {
  StopHint();
  ClearHints();
  EndMagic();
}

// --- The magic wand

void HintSystem::BeginMagic(const HintInformation& hint) {
  Raise(GamePlayUIModelMsg::UIEvent_Magic_Tip, true);
  SaveSystem::Note("wand");
  LogUtil::Log("魔术棒这张牌 = {}", hint.card->GetLogName());
  world.saveSystem->SaveStep(kByWand);
  world.saveSystem->deadEnd.Forget();
  world.SetRoundType(RoundType::Action);
  magic_ = hint;
  world.effects->PlayMagicTap(*hint.card, {this, &HintSystem::OpenMagicCard});
  world.uiSystem->NotifyMagicUsed();
}

void HintSystem::OpenMagicCard() {
  CardEntity& card = *magic_.card;
  const bool isInColumn = card.GetMapEntity().mapType == MapType::display;
  world.uiSystem->ScoreCard(card, isInColumn ? StepType::DisplayOpen : StepType::WasteOpen, true);
  world.animateSystem->FlipCard(card);
  // Edge-on it comes out from under those that lie on it.
  Tween::Wait(&world, FightConst::STOCK_ANIM_TIME, {&card.GetRenderer(), &CardRenderer::Raise});
  Tween::Wait(&world, 2 * FightConst::STOCK_ANIM_TIME, {this, &HintSystem::MoveMagicCard});
}

void HintSystem::MoveMagicCard() {
  const MapType from = magic_.card->GetMapEntity().mapType;
  world.animateSystem->MoveCards({magic_.card.Get()}, *magic_.destParent,
                                 {this, [=, this] { FinishMagic(from); }});
}

void HintSystem::FinishMagic(MapType from) {
  world.uiSystem->ScoreMove(*magic_.card, from, MapType::foundation);
  world.uiSystem->CountMove();
  EndMagic();
  if (!world.saveSystem->CheckWin()) world.saveSystem->EndStep();
}

void HintSystem::EndMagic() {
  if (std::exchange(magic_, {}).card) Raise(GamePlayUIModelMsg::UIEvent_Magic_Tip, false);
}

}  // namespace velomir
