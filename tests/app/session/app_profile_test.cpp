#include "app/session/app_profile.h"

#include <gmock/gmock.h>

#include "app/support/screen_test.h"

namespace velomir {
namespace {

TEST_F(ScreenTest, AppProfileTellsWhatACardTakes) {
  Find<InfoModel>()->GetBasic().SPEC_COIN.emplace().PP = 0.64f;
  prefs.allActiveDays = 7;
  prefs.max_score = 2199.9;
  prefs.allVideo = 35;
  PpCardVO card;
  card.reward = 1;
  card.activeDays = 7;
  card.bestScore = 2200;
  card.propUseCount = 140;

  const AppProfile profile;
  std::vector<std::string> lines;
  for (const PpCardTask& task : profile.BuildPpCardTasks(card)) {
    lines.push_back(fmt::format("{}: {}, {:.0f}% {}", task.Title, task.progress, task.share * 100,
                                task.IsComplete ? "done" : "open"));
  }
  EXPECT_THAT(lines,
              testing::ElementsAre("Balance: $0.64 of $1, 64% open", "Active days: 7 reached, 100% done",
                                   "Best score: 2,199 of 2,200, 100% open", "Videos: 35 of 140, 25% open"));
  EXPECT_FALSE(profile.IsReached(card));
  const PpCardTip tip = profile.BuildPpCardTips(card)[0];
  EXPECT_EQ(tip.Title + ": " + tip.Description, "Step 1: Be active: watch 10 videos a day on 7 days.");
}

}  // namespace
}  // namespace velomir
