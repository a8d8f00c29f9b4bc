#include "app/session/app_profile.h"

#include <gmock/gmock.h>

#include "app/config/constant_tables.h"
#include "app/config/text.h"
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
    lines.push_back(task.Title + ": " + task.progress +
                    fmt::format(", {:.0f}% {}", task.share * 100, task.IsComplete ? "done" : "open"));
  }
  EXPECT_THAT(lines,
              testing::ElementsAre(
                  GetText("Task_Balance") + ": " + GetText("Task_Progress", "$0.64", "$1") + ", 64% open",
                  GetText("Task_Active_Days") + ": " + GetText("Task_Reached", 7) + ", 100% done",
                  GetText("Task_Best_Score") + ": " + GetText("Task_Progress", 2199, 2200) + ", 100% open",
                  GetText("Task_Videos") + ": " + GetText("Task_Progress", 35, 140) + ", 25% open"));
  EXPECT_FALSE(profile.IsReached(card));
  const PpCardTip tip = profile.BuildPpCardTips(card)[0];
  EXPECT_EQ(
      tip.Title + ": " + tip.Description,
      GetText("Step", 1) + ": " + GetText("Tip_Active_Days", CommonVOStatic::Get().videosOfActiveDay, 7));
}

}  // namespace
}  // namespace velomir
