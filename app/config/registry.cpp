#include "app/config/registry.h"

#include "app/config/activity_tables.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"

namespace velomir {
namespace {

template<class... Rows>
std::span<const TableType> List() {
  static const TableType list[] = {
      {Rows::voName, &TypeOf<Rows>, []() -> IVOModel* { return BaseVOModel<Rows>::Instance(); }}...};
  return list;
}

}  // namespace

std::span<const TableType> Tables() {
  return List<AppCommonVO, BalloonVO, CheckInVO, CoinSettleVO, CommonVO, DailyChallengeCoefficientVO,
              DailyChallengeVO, DiamondOutputVO, DiamondSettleVO, EverydayDiamondNewVO, EverydayDiamondVO,
              FixedPartyVO, FreeDiamondVO, GpCardRedeemVO, GpCardVO, LanguageVO, LevelVO, LongTermRewardVO,
              QMCheckInVO, QMGpCardConstVO, QMLanguageVO, QMTaskVO, OfflineIncomeVO, PpCardConditionVO,
              PpCardConstVO, PpCardVO, PropConsumeVO, PropVO, RandomDiamondVO, RedeemVO, ScoreSettleVO,
              ShareConfigVO, SpinExtraVO, SpinNewExtraVO, SpinNewVO, SpinVO, TaskVO, ThemeConfigVO>();
}

}  // namespace velomir
