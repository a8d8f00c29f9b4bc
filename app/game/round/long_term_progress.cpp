#include "app/game/round/long_term_progress.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/config/text.h"
#include "app/session/promises.h"
#include "framework/core/config_mgr.h"

namespace velomir {

const LongTermRewardVO* LongTermProgress::CurrentLongTermStep() {
  return BaseVOModel<LongTermRewardVO>::Instance()->GetVOByIndex(
      PreferencesMgr::Instance()->longTermGpCardCurrentIndex);
}

bool LongTermProgress::IsLongTermStepReached() {
  const LongTermRewardVO* step = CurrentLongTermStep();
  return step && PreferencesMgr::Instance()->winTime >= step->winTimes;
}

void LongTermProgress::ClaimLongTermStep() {
  const LongTermRewardVO& step = *CurrentLongTermStep();
  // By its number, so that two phones are paid once for it.
  Promises::Make({.isCash = true,
                  .amount = step.reward,
                  .row = step.id,
                  .cell = {step, "reward"},
                  .name = fmt::format("milestone {}", step.id),
                  .source = RoundOffer::milestone});
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.longTermGpCardCurrentReward += step.reward;
  ++prefs.longTermGpCardCurrentIndex;
}

std::string LongTermProgress::GetName(int step) {
  const LongTermRewardVO* row = BaseVOModel<LongTermRewardVO>::Instance()->GetVO(step);
  if (!row) return GetText("Left_Cash");
  return row->winTimes > 1 ? GetText("Left_Wins", row->winTimes) : GetText("Left_First_Win");
}

std::array<int, 4> LongTermProgress::GetWinCounts() {
  std::array<int, 4> counts{};
  if (!CurrentLongTermStep()) return counts;
  const int first = CurrentLongTermStep()->index / 4 * 4;
  for (int i = 0; i < 4; ++i) {
    if (const auto* step = BaseVOModel<LongTermRewardVO>::Instance()->GetVOByIndex(first + i)) {
      counts[i] = step->winTimes;
    }
  }
  return counts;
}

float LongTermProgress::GetShare() {
  const int wins = PreferencesMgr::Instance()->winTime;
  float share = 0;
  int from = 0;
  for (const int to : GetWinCounts()) {
    if (to > from)
      share += std::clamp(static_cast<float>(wins - from) / static_cast<float>(to - from), 0.f, 1.f);
    from = to;
  }
  return share / 4;
}

}  // namespace velomir
