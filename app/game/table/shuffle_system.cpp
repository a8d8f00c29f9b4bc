#include "app/game/table/shuffle_system.h"

#include <algorithm>
#include <limits>
#include <numeric>
#include <string>

#include "app/game/table/animate_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/reward_covers.h"
#include "app/game/table/stock_entity.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "framework/core/app_const.h"

namespace velomir {
namespace {

// The place in the deck of each column's lowest card.
constexpr std::array<int, 7> kLowestCards = {0, 1, 3, 6, 10, 15, 21};

// A fixed deal as its table writes it. It tells all cards, so nobody but developers gets it.
void NoteDeck(const Deck& deck, bool isFixed) {
  if constexpr (AppConst::IsDevelopmentBuild) {
    std::string cards;
    for (const CardId card : deck) {
      cards = isFixed ? std::to_string(card + 1) + " ;\n" + cards : cards + std::to_string(card) + " ;";
    }
    LogUtil::Log("{}{}", isFixed ? "固定洗牌结束:" : "洗牌结束:", cards);
  }
}

}  // namespace

ShuffleSystem::ShuffleSystem(GamePlayWorld& world) : BaseSystem(world) {
  std::iota(deck_.begin(), deck_.end(), 0);
}

const Deck& ShuffleSystem::ShuffleDeck() {
  if (nextDeck) return deck_ = *std::exchange(nextDeck, {});
  const auto numbers = PlayerGameData::Instance()->NextFixedDeal();
  const bool isFixed = numbers && !numbers->empty();
  if (isFixed) {
    ApplyFixedDeal(deck_, *numbers);
  } else {
    std::mt19937 dice(Random::Range(0, std::numeric_limits<int>::max()));
    deck_ = ShuffledDeck(dice);
  }
  NoteDeck(deck_, isFixed);
  return deck_;
}

void ShuffleSystem::ApplyFixedDeal(Deck& deck, const std::vector<int>& numbers) {
  const std::size_t count = std::min(numbers.size(), deck.size());
  for (std::size_t i = 0; i < count; ++i) {
    const auto card = std::find(deck.begin(), deck.end(), numbers[i] - 1);
    if (card != deck.end()) std::swap(*card, deck[count - 1 - i]);
  }
}

void ShuffleSystem::DealCards(const Deck& deck, Callback<> onDealt) {
  std::vector<std::pair<CardEntity*, MapEntity*>> dealt;  // row by row
  for (int row = 0; row < FightConst::NUMBER_OF_DISPLAY; ++row) {
    for (int column = row; column < FightConst::NUMBER_OF_DISPLAY; ++column) {
      CardEntity& card = *world.cardList[deck[kLowestCards[column] + row]];
      dealt.emplace_back(&card, world.displays[column].Get());
    }
  }
  // They are dealt from the top.
  for (std::size_t i = dealt.size(); i < deck.size(); ++i)
    world.cardList[deck[i]]->SetMapEntity(*world.stock);
  for (auto next = dealt.rbegin(); next != dealt.rend(); ++next) next->first->SetMapEntity(*world.stock);
  world.stock->SettleCards(0);
  float leavesAfter = FightConst::DEAL_WAIT_TIME;
  for (const auto& [card, column] : dealt) {
    card->SetMapEntity(*column);
    card->GlideTo(column->GetSlots().back(), FightConst::MOVE_ANIM_TIME, leavesAfter);
    world.uiSystem->PlaySound(FightAudioConst::ShuffleCardAudio, leavesAfter);
    leavesAfter += FightConst::DEAL_ANIM_TIME;
  }
  world.stock->SettleCards(0);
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
  if (world.stock->GetCount() == FightConst::CARDS_IN_DECK) return onGathered();
  for (const auto& map : world.maps) {
    for (CardEntity* card : map->GetCards()) {
      if (card->isFront) world.animateSystem->FlipCard(*card);
      card->SetMapEntity(*world.stock);
    }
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
  arrivals_.clear();
  world.animateSystem->StopAllAnimations();
  world.SetRoundType(RoundType::Complete);
  // By their values, so that none is drawn out from under another one.
  auto cards = world.cardList;
  std::ranges::stable_sort(cards, {}, [](const auto& card) { return card->cardValue; });
  float leavesAfter = 0;
  for (const auto& card : cards) {
    const MapType from = card->GetMapEntity().mapType;
    if (from == MapType::foundation) continue;
    card->SetMapEntity(FindFoundation(*card));
    card->GlideTo({}, FightConst::MOVE_ANIM_TIME, leavesAfter);
    if (!card->isFront) world.animateSystem->FlipCard(*card, leavesAfter);
    world.uiSystem->PlaySound(FightAudioConst::ShuffleCardAudio, leavesAfter);
    arrivals_.push_back(Tween::Wait(&world, leavesAfter + FightConst::MOVE_ANIM_TIME,
                                    {this, [=, this] { OnCollected(card, from); }}));
    leavesAfter += FightConst::DEAL_ANIM_TIME;
  }
  const float lastArrives = leavesAfter - FightConst::DEAL_ANIM_TIME + FightConst::MOVE_ANIM_TIME;
  arrivals_.push_back(Tween::Wait(&world, std::max(0.f, lastArrives), onCollected));
}

void ShuffleSystem::BringIn() {
  const auto arrivals = std::exchange(arrivals_, {});
  if (arrivals.empty() || !arrivals.back()) return;  // all are there
  for (const auto& arrival : arrivals) {
    if (arrival) arrival->Complete();
  }
  world.animateSystem->StopAllAnimations();
  for (const auto& card : world.cardList) card->StopAnims();
  for (const auto& foundation : world.foundations) foundation->SettleCards(0);
}

void ShuffleSystem::OnCollected(Ref<CardEntity> card, MapType from) {
  world.uiSystem->ScoreMove(*card, from, MapType::foundation);
  world.uiSystem->CountMove();
}

}  // namespace velomir
