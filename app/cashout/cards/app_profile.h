#pragma once

#include <string>
#include <vector>

#include "app/config/cashout_tables.h"

namespace velomir {

// One of the things that a card takes, and how far the player has come.
struct PpCardTask {
  std::string icon;
  std::string Title;
  std::string progress;
  float share = 0;  // 0 to 1
  bool IsComplete = false;
};

struct PpCardTip {
  std::string icon;
  std::string Title;
  std::string Description;
};

// What a player has to reach before an order of that card: the server checks the same (server/redeem.cpp).
struct AppProfile {
  static std::vector<PpCardTask> BuildPpCardTasks(const PpCardVO& card);
  static bool IsReached(const PpCardVO& card);  // all of it
  static std::vector<PpCardTip> BuildPpCardTips(const PpCardVO& card);
};

}  // namespace velomir
