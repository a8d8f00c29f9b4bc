#pragma once

#include <optional>
#include <vector>

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"
#include "app/game/table/deck.h"
#include "engine/base/callback.h"

namespace velomir {

class MapEntity;

// Shuffles, deals, and brings all cards together.
class ShuffleSystem : public BaseSystem {
 public:
  explicit ShuffleSystem(GamePlayWorld& world);

  // The next of the player's first deals, or a random one.
  const Deck& ShuffleDeck();
  // Dealt instead, once: for rounds that are played again.
  std::optional<Deck> nextDeck;
  // Puts the cards with these numbers (id + 1) in their places, the top of the stock first. The others stay
  // where they are.
  static void ApplyFixedDeal(Deck& deck, const std::vector<int>& numbers);

  // All three move many cards and call back when the last one lies.
  void DealCards(const Deck& deck, Callback<> onDealt);
  void GatherToStock(Callback<> onGathered);
  void CollectToFoundations(Callback<> onCollected);
  // Whatever is on its way to the foundations arrives now.
  void BringIn();

 private:
  void TurnTopCardsUp(Callback<> onDealt);
  MapEntity& FindFoundation(const CardEntity& card) const;
  void OnCollected(Ref<CardEntity> card, MapType from);

  Deck deck_;
  std::vector<Ref<Tween>> arrivals_;  // of the cards that are being collected
};

}  // namespace velomir
