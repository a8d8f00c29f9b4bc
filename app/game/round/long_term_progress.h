#pragma once

#include <array>
#include <string>

#include "app/config/round_tables.h"

namespace velomir {

// The way to the cash that is paid for won rounds: milestones, shown four at a time.
struct LongTermProgress {
  // The next milestone to claim; none after the last one.
  static const LongTermRewardVO* CurrentLongTermStep();
  static bool IsLongTermStepReached();
  // Promises its cash; the next one follows.
  static void ClaimLongTermStep();
  // What the player has done for it.
  static std::string GetName(int step);

  // The wins that the four milestones on display take; all 0 after the last milestone.
  static std::array<int, 4> GetWinCounts();
  // How much of the way to the fourth is done, 0 to 1. Each of them ends a quarter.
  static float GetShare();
};

}  // namespace velomir
