#pragma once

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"

namespace velomir {

// Some of the cards that a deal lays face down hide a reward, which their backs show. It is paid once, when
// the card is turned up.
class RewardCovers : public BaseSystem {
 public:
  explicit RewardCovers(GamePlayWorld& world) : BaseSystem(world) {}

  // When the columns have been dealt.
  void SetUpCovers();
  // When a card is turned up.
  void Open(CardEntity& card);
  // No two of them are neighbours, so that there may be fewer than asked for.
  static std::vector<int> PickSlots(int slots, int count);
};

}  // namespace velomir
