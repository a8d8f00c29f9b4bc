#pragma once

#include <vector>

namespace velomir {

struct DiamondOutputVO;

// What offers of diamonds pay at the player's balance.
const DiamondOutputVO& GetDiamondOutput();
// From a range of that row; both ends can come.
int DrawDiamonds(const std::vector<int>& range);

}  // namespace velomir
