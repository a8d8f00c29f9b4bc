#include "app/cashout/cards/app_profile.h"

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

  std::vector<std::string> lines;
  for (const PpCardTask& task : AppProfile::BuildPpCardTasks(card)) {
    lines.push_back(fmt::format("{}: {}, {:.0f}% {}", task.Title, task.progress, task.share * 100,
                                task.IsComplete ? "done" : "open"));
  }
  EXPECT_THAT(lines,
              testing::ElementsAre("Balance: $0.64 of $1, 64% open", "Active days: 7 reached, 100% done",
                                   "Best score: 2,199 of 2,200, 100% open", "Videos: 35 of 140, 25% open"));
  EXPECT_FALSE(AppProfile::IsReached(card));
  EXPECT_EQ(AppProfile::BuildPpCardTips(card)[0].Description, "Watch 10 videos a day on 7 days.");
}

}  // namespace
}  // namespace velomir
