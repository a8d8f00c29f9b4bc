#pragma once

#include <vector>

#include "app/ads/videos/paid_videos.h"
#include "app/game/table/game_play_define.h"

namespace velomir {

struct DiamondOutputVO;

// What offers of diamonds pay at the player's balance.
const DiamondOutputVO& GetDiamondOutput();
// From a range of that row; both ends can come.
int DrawDiamonds(const std::vector<int>& range);

// What a gift box, a combo or a covered card pays, and the video that it takes.
RewardOffer DrawDiamondOffer(DiamondRewardType type);

}  // namespace velomir
