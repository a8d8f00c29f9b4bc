#pragma once

#include <cstdint>

#include "app/config/item_tables.h"

namespace velomir {

// The looks of cards and table: what lies there, and the time of those that can be tried.
struct Skins {
  // Puts it on the table if it is the player's. A first use of one that can be tried starts its time.
  static void ApplySkin(const ThemeConfigVO& row);
  static bool IsSkinOnTrial(int id);
  static std::int64_t GetSkinTrialEnd(int id);
  // Whose time is over leaves the table, though not during a round: it stays until the next.
  static void ExpireSkinTrials();
  static void RevertLapsedTrialSkins();
};

}  // namespace velomir
