#include "app/game/challenge/daily_challenge_ui.h"

#include <fmt/format.h>

#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/protocol/balance.h"
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "app/support/load_tables.h"
#include "app/support/screen_test.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

using Day = DailyChallengeComponent::Day;

// It is the 5th of March 2026, noon; the player came on the 27th of February.
struct DailyChallengeTest : Listening<ScreenTest> {
  DailyChallengeTest() {
    Add<DailyChallengeModel>();
    Add<DailyChallengeUICtrl>();
    Add<DailyChallengeRuleUICtrl>();
    DateTimeMgr::SetServerCurrTimestamp(kNoon);
    Find<LoginModel>()->loginData.emplace().reg_time = kNoon - 6 * kDay;
    App::UserInfo() = UserInfo{"1"};
    Raise(CtrlMsg::Game_Start);
    for (auto& [date, record] : prefs.daily_challenge) record.coefficientId = 2;
    Listen(CtrlMsg::DailyChallengeWin, &DailyChallengeTest::OnWin);
  }
  static constexpr int kDay = 86400, kNoon = 1772712000;

  DailyChallengeComponent& Calendar() { return Shown<DailyChallengeComponent>("DailyChallengeUI"); }
  void Open() { Raise(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen); }
  void Choose(int cell) { Calendar().list_days->onRowClick(cell); }
  void Play() {
    Click(*Calendar().btn_play);
    PlayerGameData::Instance()->gameMode = GameMode::Daily;
    Pass(1);
  }
  void WinRound() {
    Find<DailyChallengeModel>()->CountWin();
    Raise(CtrlMsg::DailyChallengeFinish);
  }
  void OnWin() { ++wins; }
  static std::string Write(int weekday, const DateTime& date) {
    return GetText(fmt::format("Weekday_{}", weekday)) + ", " + WriteDay(date);
  }
  int wins = 0;
};

TEST_F(DailyChallengeTest, HasAChallengeForEachDateSinceThePlayerCame) {
  ASSERT_EQ(prefs.daily_challenge.size(), 7);
  EXPECT_EQ(prefs.daily_challenge.begin()->first, "20260227");
  EXPECT_EQ(prefs.daily_challenge.rbegin()->first, "20260305");

  Find<LoginModel>()->loginData->reg_time -= kDay;
  Find<DailyChallengeModel>()->RefreshChallengeRecords();
  EXPECT_EQ(prefs.daily_challenge.size(), 7) << "who flies to the west came on an earlier date there";

  prefs.daily_challenge["20260228"].state = DailyChallengeModel::State::won;
  DateTimeMgr::SetServerCurrTimestamp(kNoon + 31 * kDay);
  Open();
  EXPECT_TRUE(prefs.daily_challenge.contains("20260405")) << "also when the game was never closed";
  EXPECT_FALSE(prefs.daily_challenge.contains("20260227"));
  EXPECT_EQ(prefs.daily_challenge.size(), 31 + 5 + 1) << "a reward that waits isn't forgotten";
  EXPECT_EQ(Calendar().text_month->GetText(), GetText("Month_2"));
}

TEST_F(DailyChallengeTest, IsWonByWonRoundsAndPaysOnce) {
  Open();
  EXPECT_EQ(Calendar().text_date->GetText(), Write(4, {2026, 3, 5}));
  EXPECT_EQ(Calendar().text_task->GetText(), GetText("Challenge_Wins", 2));
  Play();
  WinRound();
  Open();
  EXPECT_EQ(Calendar().text_task->GetText(), GetText("Challenge_Wins", 1));
  Choose(0);
  Play();
  Open();
  EXPECT_EQ(Calendar().text_date->GetText(), Write(0, {2026, 3, 1})) << "begun last";
  Choose(4);
  EXPECT_EQ(Calendar().text_task->GetText(), GetText("Challenge_Wins", 1)) << "another day takes none away";
  Play();
  Raise(CtrlMsg::DailyChallengeFinish);
  EXPECT_EQ(wins, 0) << "pressing Play wins nothing";
  WinRound();
  EXPECT_EQ(wins, 1);
  EXPECT_EQ(PlayerGameData::Instance()->nextMode, GameMode::Common);

  const int before = CreditService::Instance()->GetCredit();
  Open();
  EXPECT_EQ(Calendar().cont_day->GetPage(), Day::won);
  Click(*Calendar().btn_collect);
  Click(*Calendar().btn_collect);
  EXPECT_EQ(CreditService::Instance()->GetCredit(), before + RowOf<DailyChallengeCoefficientVO>(2).reward);
  EXPECT_EQ(Calendar().cont_day->GetPage(), Day::taken);
  WinRound();
  EXPECT_EQ(wins, 1);
  EXPECT_EQ(prefs.daily_challenge["20260305"].state, DailyChallengeModel::State::taken);
}

TEST_F(DailyChallengeTest, KeepsTheChallengeOnTheTableWhenTheMonthTurns) {
  Open();
  Choose(0);
  Play();
  WinRound();
  DateTimeMgr::SetServerCurrTimestamp(kNoon + 60 * kDay);
  Open();
  EXPECT_EQ(Calendar().text_date->GetText(), Write(0, {2026, 3, 1}));
  EXPECT_EQ(Calendar().text_task->GetText(), GetText("Challenge_Wins", 1));
  WinRound();
  EXPECT_EQ(wins, 1);
}

TEST_F(DailyChallengeTest, PaysTomorrowWhatItShowedToday) {
  Open();
  Play();
  for (int round = 0; round < 2; ++round) WinRound();
  DateTimeMgr::SetServerCurrTimestamp(kNoon + kDay);
  Open();
  EXPECT_EQ(Calendar().com_reward->GetText(), WriteNumber(RowOf<DailyChallengeCoefficientVO>(2).reward));
  const int before = CreditService::Instance()->GetCredit();
  Click(*Calendar().btn_collect);
  EXPECT_EQ(CreditService::Instance()->GetCredit(), before + RowOf<DailyChallengeCoefficientVO>(2).reward);
}

TEST_F(DailyChallengeTest, PaysLessForADayThatIsMadeUpForAndTheCrownOnce) {
  prefs.daily_challenge_cups = CommonVOStatic::Get().crownNeedCups - 1;
  Open();
  Choose(0);
  EXPECT_EQ(Calendar().text_date->GetText(), Write(0, {2026, 3, 1}));
  EXPECT_EQ(Calendar().com_reward->GetText(), WriteNumber(RowOf<DailyChallengeCoefficientVO>(2).agoReward));
  Play();
  WinRound();
  WinRound();
  const int after = CreditService::Instance()->GetCredit() + RowOf<DailyChallengeCoefficientVO>(2).agoReward;
  Open();
  Click(*Calendar().btn_collect);
  Receive<S2C_update_credit>(fmt::format(R"({{"credit":{}}})", after));
  EXPECT_EQ(CreditService::Instance()->GetCredit(), after + CommonVOStatic::Get().crownRewardDiamonds);
  EXPECT_EQ(prefs.daily_challenge_cups, 0);
}

TEST_F(DailyChallengeTest, ShowsThisMonthAndTheLast) {
  Open();
  EXPECT_FALSE(Calendar().btn_next->IsEnabled());
  const Rect play = Calendar().btn_play->GetDisplayRect();
  Click(*Calendar().btn_previous);
  EXPECT_EQ(Calendar().text_month->GetText(), GetText("Month_2"));
  EXPECT_EQ(Calendar().btn_play->GetDisplayRect(), play) << "though this month has a week less";
  EXPECT_FALSE(Calendar().btn_previous->IsEnabled());
  Choose(3);
  EXPECT_EQ(Calendar().text_date->GetText(), Write(4, {2026, 3, 5})) << "before the player came";
  Choose(27);
  EXPECT_EQ(Calendar().text_date->GetText(), Write(6, {2026, 2, 28}));
}

}  // namespace
}  // namespace velomir
