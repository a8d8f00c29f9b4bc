#include "app/game/round/long_term_progress.h"

#include <algorithm>

#include "app/session/preferences_mgr.h"
#include "framework/core/config_mgr.h"

namespace velomir {

const LongTermRewardVO* LongTermProgress::GetStep() {
  return VOModel<LongTermRewardVO>::Instance()->GetVOByIndex(
      PreferencesMgr::Instance()->longTermGpCardCurrentIndex);
}

bool LongTermProgress::IsStepReached() {
  const LongTermRewardVO* step = GetStep();
  return step && PreferencesMgr::Instance()->winTime >= step->winTimes;
}

void LongTermProgress::ClaimStep() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.longTermGpCardCurrentReward += GetStep()->reward;
  ++prefs.longTermGpCardCurrentIndex;
}

std::array<int, 4> LongTermProgress::GetWinCounts() {
  std::array<int, 4> counts{};
  if (!GetStep()) return counts;
  const int first = GetStep()->index / 4 * 4;
  for (int i = 0; i < 4; ++i) {
    if (const auto* step = VOModel<LongTermRewardVO>::Instance()->GetVOByIndex(first + i)) {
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
