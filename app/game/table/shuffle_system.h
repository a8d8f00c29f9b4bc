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
  explicit ShuffleSystem(GamePlayWorld& world) : BaseSystem(world) {}

  // The next of the player's first deals, or a random one.
  Deck ShuffleDeck();
  // Dealt instead, once: for rounds that are played again.
  std::optional<Deck> nextDeck;
  // From card numbers (id + 1), the top of the stock first. None unless it names each card once.
  static std::optional<Deck> ReadFixedDeal(const std::vector<int>& numbers);

  // All three move many cards and call back when the last one lies.
  void DealCards(const Deck& deck, Callback<> onDealt);
  void GatherToStock(Callback<> onGathered);
  void CollectToFoundations(Callback<> onCollected);

 private:
  void TurnTopCardsUp(Callback<> onDealt);
  MapEntity& FindFoundation(const CardEntity& card) const;
  void OnCollected(Ref<CardEntity> card, MapType from);
};

}  // namespace velomir
