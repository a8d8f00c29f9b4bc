#pragma once

#include <string>
#include <vector>

#include "app/config/cashout_tables.h"

namespace velomir {

struct PpCardTask {
  std::string Title;
  bool IsComplete = false;
};

struct PpCardTip {
  std::string Title;
  std::string Description;
};

// What a player has to reach before a cash-out of that row: as a checklist with the progress so far, and as
// three steps that explain it. The texts hold markup.
struct AppProfile {
  static std::vector<PpCardTask> BuildPpCardTasks(const PpCardVO& row);
  static std::vector<PpCardTip> BuildPpCardTips(const PpCardVO& row);
};

}  // namespace velomir
