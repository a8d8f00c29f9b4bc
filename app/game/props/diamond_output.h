#pragma once

#include "app/game/table/game_play_define.h"
#include "app/session/promises.h"

namespace velomir {

struct DiamondOutputVO;

// What offers of diamonds pay at the player's balance.
const DiamondOutputVO& FindOutputRow();

// The waiting offer of a gift box, a combo or a covered card, or a new one. It is drawn once: what it pays,
// and whether a big one takes its place, as one may after some paid ones.
RewardOffer& DrawDiamondOffer(DiamondRewardType type);
RewardOffer& DrawDiamondOffer(RewardOffer& waiting);
// The big one that waits, or a new one.
RewardOffer& DrawBigDiamonds();

}  // namespace velomir
