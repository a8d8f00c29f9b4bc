#include "app/game/props/diamond_output.h"

#include <algorithm>

#include "app/config/round_tables.h"
#include "app/session/ads_const.h"
#include "app/session/credit_service.h"
#include "app/session/statistic_const.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct Source {
  const char* scene;
  std::vector<int> DiamondOutputVO::*range;
};
// By DiamondRewardType.
const Source kSources[] = {{QMAdConst::Rocket_DiamondReward, &DiamondOutputVO::rocketReward},
                           {QMAdConst::Combo_DiamondReward, &DiamondOutputVO::comboReward},
                           {QMAdConst::Cover_DiamondReward, &DiamondOutputVO::diamondCoverReward}};

}  // namespace

const DiamondOutputVO& GetDiamondOutput() {
  const auto& rows = VOModel<DiamondOutputVO>::Instance()->GetList();
  const auto credit = static_cast<float>(CreditService::Instance()->GetCredit());
  const auto row = std::ranges::find_if(rows, [&](const auto& row) { return row.diamondInterval >= credit; });
  return row == rows.end() ? rows.back() : *row;
}

int DrawDiamonds(const std::vector<int>& range) {
  return Random::Range(range.front(), range.back() + 1);
}

RewardOffer DrawDiamondOffer(DiamondRewardType type) {
  const Source& source = kSources[static_cast<int>(type)];
  return {.scene = source.scene,
          .amount = double(DrawDiamonds(GetDiamondOutput().*source.range)),
          .watched = StatisticConst::prop_rocket_ad_btn_click_success};
}

}  // namespace velomir
