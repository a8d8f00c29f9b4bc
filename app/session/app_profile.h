#pragma once

#include <string>
#include <vector>

#include "app/config/cashout_tables.h"
#include "app/session/ads_const.h"
#include "engine/base/math.h"

namespace velomir {

// One of the things that a card takes, and how far the player has come.
struct PpCardTask {
  std::string icon;
  std::string Title;
  std::string progress;
  std::string missing;  // what is left of it, as promises of cash say it
  float share = 0;      // 0 to 1
  bool IsComplete = false;
};

struct PpCardTip {
  std::string icon;
  std::string Title;
  std::string Description;
};

// What may differ from one build of this game to another. AppVariant::Current() is the one of this build.
class AppProfile {
 public:
  std::string interstitialPlacement = QMAdConst::interstitialGameBack;
  std::string rewardPlacement = QMAdConst::videoAd;
  std::string fontPath = "Lato-Bold";  // below DynamicFont, for texts that name none
  Vec2 flyTargetPosition;              // of cash that was earned, on the stage; zero for its balance

  // What a player has to reach before an order of that card: the server checks the same (server/redeem.cpp).
  std::vector<PpCardTask> BuildPpCardTasks(const PpCardVO& card) const;
  bool IsReached(const PpCardVO& card) const;  // all of it
  // The first that is missing: videos, the score, days, and the balance last.
  PpCardTask FindNext(const PpCardVO& card) const;
  std::vector<PpCardTip> BuildPpCardTips(const PpCardVO& card) const;
};

}  // namespace velomir
