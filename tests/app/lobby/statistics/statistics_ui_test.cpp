#include "app/lobby/statistics/statistics_ui.h"

#include "app/support/screen_test.h"

namespace velomir {
namespace {

TEST_F(ScreenTest, TheStatisticsTellBothKindsOfRoundsApart) {
  Add<StatisticsUICtrl>();
  prefs.statistic = {
      .wonCount = 2, .failedCount = 1, .playedCount = 3, .winRate = 2 / 3.f, .fastestTime = 154};
  prefs.exStatistic = {.wonCount = 1, .failedCount = 7, .playedCount = 8, .winRate = 1 / 8.f};
  prefs.max_score = 1234567;
  Raise(UICtrlMsg_Logic::Ctrl_StatisticsOpen);
  auto& shown = Shown<StatisticsBinding>("StatisticsUI");
  const auto figures = [&] {
    return shown.text_gameWon->value->GetText() + " " + shown.text_winRate->value->GetText() + " " +
           shown.text_fastestTime->value->GetText() + " " + shown.text_topScores->value->GetText();
  };
  EXPECT_EQ(figures(), "2 67% 02:34 1,234,567");
  shown.cont_toggle->Select(StatisticsBinding::Toggle::three);
  EXPECT_EQ(figures(), "1 12% – 1,234,567");
}

}  // namespace
}  // namespace velomir
