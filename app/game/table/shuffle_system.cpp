#include "app/game/table/shuffle_system.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "app/game/table/animate_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/reward_covers.h"
#include "app/game/table/stock_entity.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"
#include "engine/base/random.h"

namespace velomir {
namespace {

// The place in the deck of each column's lowest card.
constexpr std::array<int, 7> kLowestCards = {0, 1, 3, 6, 10, 15, 21};

}  // namespace

Deck ShuffleSystem::ShuffleDeck() {
  if (nextDeck) return *std::exchange(nextDeck, {});
  if (const auto numbers = PlayerGameData::Instance()->NextFixedDeal()) {
    if (const auto deck = ReadFixedDeal(*numbers)) return *deck;
  }
  std::mt19937 dice(Random::Range(0, std::numeric_limits<int>::max()));
  return ShuffledDeck(dice);
}

std::optional<Deck> ShuffleSystem::ReadFixedDeal(const std::vector<int>& numbers) {
  Deck deck;
  if (numbers.size() != deck.size()) return {};
  std::transform(numbers.rbegin(), numbers.rend(), deck.begin(), [](int number) { return number - 1; });
  Deck sorted = deck, all;
  std::sort(sorted.begin(), sorted.end());
  std::iota(all.begin(), all.end(), 0);
  if (sorted != all) return {};
  return deck;
}

void ShuffleSystem::DealCards(const Deck& deck, Callback<> onDealt) {
  for (const int id : deck) world.cardList[id]->SetMapEntity(*world.stock);
  world.stock->SettleCards(0);
  for (int column = 0; column < FightConst::NUMBER_OF_DISPLAY; ++column) {
    for (int row = 0; row <= column; ++row) {
      world.cardList[deck[kLowestCards[column] + row]]->SetMapEntity(*world.displays[column]);
    }
  }
  world.stock->SettleCards(0);
  float leavesAfter = FightConst::DEAL_WAIT_TIME;
  for (int row = 0; row < FightConst::NUMBER_OF_DISPLAY; ++row) {
    for (int column = row; column < FightConst::NUMBER_OF_DISPLAY; ++column) {
      MapEntity& map = *world.displays[column];
      map.GetCard(row).GlideTo(map.GetSlots()[row], FightConst::MOVE_ANIM_TIME, leavesAfter);
      world.uiSystem->PlaySound(FightAudioConst::ShuffleCardAudio, leavesAfter);
      leavesAfter += FightConst::DEAL_ANIM_TIME;
    }
  }
  const float lastArrives = leavesAfter - FightConst::DEAL_ANIM_TIME + FightConst::MOVE_ANIM_TIME;
  Tween::Wait(&world, lastArrives, {this, [=, this] { TurnTopCardsUp(onDealt); }});
}

void ShuffleSystem::TurnTopCardsUp(Callback<> onDealt) {
  world.uiSystem->PlaySound(FightAudioConst::ShuffleCardAudio);
  world.covers->SetUpCovers();
  for (const auto& column : world.displays) world.animateSystem->FlipCard(*column->TopCard());
  Tween::Wait(&world, 2 * FightConst::STOCK_ANIM_TIME, onDealt);
}

void ShuffleSystem::GatherToStock(Callback<> onGathered) {
  Cards cards;
  for (const auto& card : world.cardList) {
    if (&card->GetMapEntity() != world.stock.Get()) cards.push_back(card.Get());
  }
  if (cards.empty()) return onGathered();
  for (CardEntity* card : cards) {
    if (card->isFront) world.animateSystem->FlipCard(*card);
    card->SetMapEntity(*world.stock);
  }
  world.stock->SettleCards();
  Tween::Wait(&world, FightConst::MOVE_ANIM_TIME, onGathered);
}

// The foundation of a card's suit, or an empty one.
MapEntity& ShuffleSystem::FindFoundation(const CardEntity& card) const {
  for (const auto& foundation : world.foundations) {
    const CardEntity* top = foundation->TopCard();
    if (top && top->cardColor == card.cardColor) return *foundation;
  }
  const auto isEmpty = [](const auto& foundation) { return foundation->IsEmpty(); };
  return **std::find_if(world.foundations.begin(), world.foundations.end(), isEmpty);
}

void ShuffleSystem::CollectToFoundations(Callback<> onCollected) {
  world.animateSystem->StopAllAnimations();
  world.SetRoundType(RoundType::Complete);
  float leavesAfter = 0;
  for (const auto& card : world.cardList) {
    const MapType from = card->GetMapEntity().mapType;
    if (from == MapType::foundation) continue;
    card->SetMapEntity(FindFoundation(*card));
    card->GlideTo({}, FightConst::MOVE_ANIM_TIME, leavesAfter);
    if (!card->isFront) world.animateSystem->FlipCard(*card, leavesAfter);
    world.uiSystem->PlaySound(FightAudioConst::ShuffleCardAudio, leavesAfter);
    Tween::Wait(&world, leavesAfter + FightConst::MOVE_ANIM_TIME,
                {this, [=, this] { OnCollected(card, from); }});
    leavesAfter += FightConst::DEAL_ANIM_TIME;
  }
  const float lastArrives = leavesAfter - FightConst::DEAL_ANIM_TIME + FightConst::MOVE_ANIM_TIME;
  Tween::Wait(&world, std::max(0.f, lastArrives), onCollected);
}

void ShuffleSystem::OnCollected(Ref<CardEntity> card, MapType from) {
  world.uiSystem->ScoreMove(*card, from, MapType::foundation);
  world.uiSystem->CountMove();
}

}  // namespace velomir
