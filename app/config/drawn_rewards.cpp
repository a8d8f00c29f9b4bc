#include <stdexcept>

#include "app/config/activity_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"
#include "framework/core/config_mgr.h"

// A document with a reward that couldn't be drawn or paid is refused.

namespace velomir {
namespace {

void NeedEnds(const std::vector<int>& range) {
  if (range.size() != 2) throw std::out_of_range("a range without its two ends");
}

}  // namespace

void SpinNewVO::InitVOStatic(const std::vector<SpinNewVO>& rows) {
  for (const SpinNewVO& row : rows) {
    NeedEnds(row.rewardRandom);
    if (!BaseVOModel<PropVO>::Instance()->GetVO(row.propID))
      throw std::out_of_range("a prize that isn't there");
  }
}

void DiamondOutputVO::InitVOStatic(const std::vector<DiamondOutputVO>& rows) {
  for (const DiamondOutputVO& row : rows) {
    for (const auto& range : {row.rocketReward, row.diamondCoverReward, row.comboReward, row.spreeReward})
      NeedEnds(range);
  }
}

}  // namespace velomir
