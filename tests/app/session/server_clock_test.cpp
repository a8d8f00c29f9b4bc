#include <gmock/gmock.h>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/challenge.h"
#include "app/base/events/check_in.h"
#include "app/base/events/round.h"
#include "app/base/events/tasks.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/themes/skins.h"
#include "app/protocol/activity.h"
#include "app/protocol/login.h"
#include "app/rewards/offline/offline_model.h"
#include "app/rewards/raffle/raffle_model.h"
#include "app/session/ads_const.h"
#include "app/session/common_data_helper.h"
#include "app/session/info_model.h"
#include "app/session/login_model.h"
#include "app/session/outbox.h"
#include "app/session/player_game_data.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/base/clock.h"
#include "engine/host/desktop_host.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "screens/CS601_taskAchievements.h"
#include "screens/CS604_checkIn.h"
#include "screens/G028_dailyChallenges.h"
#include "support/noon.h"

namespace velomir {
namespace {

constexpr int kTrialSkin = 10008;
constexpr std::int64_t kDay = 86'400'000;  // milliseconds

struct ServerClockTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};

  explicit ServerClockTest(const nlohmann::json& operation = PlayedServer::ReadOperation())
      : server(operation) {
    Clock::HoldStill(kNoon * 1000);
  }
  ~ServerClockTest() override { Clock::Release(); }
  static void SetTimeZone(const char* name) { setenv("TZ", name, 1); }
  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
  }
  // What was counted today, as the next start finds it.
  int StartAgain() {
    game.Play(6);
    PrefsUtil::Save();
    game.Kill();
    Start();
    return PreferencesMgr::Instance()->interstitialLimit;
  }
  // Of the device and the server.
  void SetTime(std::int64_t now) {
    Clock::Advance(static_cast<double>(now - DateTimeMgr::GetCurrTimestamp()));
    server.Do([now](server::Game& game) { game.clock.shift = now - std::time(nullptr); });
  }
};

TEST_F(ServerClockTest, DecidesAboutTrialsAndCooldownsWhateverTheDeviceSays) {
  Start();
  PlayerGameData& data = *PlayerGameData::Instance();
  Skins::ApplySkin(*BaseVOModel<ThemeConfigVO>::Instance()->GetVO(kTrialSkin));
  while (data.prefs->undoDuration == 0) data.CountUndo();
  const auto isRunning = [&] {
    game.Play(2);
    return Skins::IsSkinOnTrial(kTrialSkin) && data.prefs->currentSkinBack == kTrialSkin &&
           data.prefs->undoDuration > 0;
  };
  EXPECT_TRUE(isRunning());
  Clock::JumpWallClock(kDay);
  EXPECT_TRUE(isRunning()) << "a day ahead";
  Clock::JumpWallClock(-31 * kDay);
  EXPECT_TRUE(isRunning()) << "a month back";
  SetTimeZone("Asia/Tokyo");
  EXPECT_TRUE(isRunning()) << "in Tokyo";
  // What the server said before may still be on its way.
  Clock::Advance(3601);
  server.Do([](server::Game& game) { game.clock.shift += 3601; });
  EXPECT_TRUE(game.PlayUntil([&] { return !Skins::IsSkinOnTrial(kTrialSkin); }));
  EXPECT_EQ(data.prefs->currentSkinBack, 10001);
  EXPECT_EQ(data.prefs->undoDuration, 0);
}

// Where clocks are set forward at one in the night, Greenwich time, and where they are set back.
TEST_F(ServerClockTest, GoesOnWhenSummerTimeBeginsAndEnds) {
  SetTimeZone("Europe/Berlin");
  for (const std::int64_t change : {1806195600, 1824944400}) {
    SCOPED_TRACE(change);
    SetTime(change - 1800);
    Start();
    PlayerGameData& data = *PlayerGameData::Instance();
    const int zone = DateTimeMgr::GetCurrTimeZone();
    Skins::ApplySkin(*BaseVOModel<ThemeConfigVO>::Instance()->GetVO(kTrialSkin));
    while (data.prefs->undoDuration == 0) data.CountUndo();
    const int undoSeconds = data.prefs->undoDuration - static_cast<int>(change - 1800);
    data.prefs->interstitialLimit = 3;

    SetTime(change - 1800 + undoSeconds - 10);
    game.Play(1);
    EXPECT_GT(data.prefs->undoDuration, 0);
    SetTime(change + 1790);
    EXPECT_NE(DateTimeMgr::GetCurrTimeZone(), zone);
    EXPECT_TRUE(game.PlayUntil([&] { return data.prefs->undoDuration == 0; }));
    EXPECT_TRUE(Skins::IsSkinOnTrial(kTrialSkin));
    SetTime(change + 1801);
    EXPECT_TRUE(game.PlayUntil([&] { return !Skins::IsSkinOnTrial(kTrialSkin); }));
    EXPECT_EQ(StartAgain(), 3) << "the same day";
    game.Kill();
  }
}

// Wins and collects what the calendar has open.
void PlayChallenges(PlayedGame& game) {
  game.Play(1);
  Raise(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen);
  for (auto& [date, record] : PreferencesMgr::Instance()->daily_challenge) {
    if (record.state != DailyChallengeModel::State::open) continue;
    Raise(UICtrlMsg_Logic::Ctrl_DailyChallengeClose);
    Find<DailyChallengeModel>()->Play(date);
    Raise(CtrlMsg::DailyChallengeStart);
    for (int wins = 0; wins < record.coefficientId; ++wins) {
      EXPECT_EQ(record.state, DailyChallengeModel::State::open) << date;
      PlayerGameData::Instance()->WinRound();
      Raise(UICtrlMsg_Logic::UIEvent_GameSuceess);
    }
    Raise(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen);
    const auto& calendar =
        dynamic_cast<DailyChallengeComponent&>(*UIMgr::Instance()->GetDynamicUI("DailyChallengeUI")->baseUI);
    calendar.btn_collect->onClick(*calendar.btn_collect);
    EXPECT_EQ(record.state, DailyChallengeModel::State::taken) << date;
    game.Play(0.5f);
  }
}

// The player comes half an hour before midnight, in winter.
TEST_F(ServerClockTest, PaysOneChallengeForEachDateOfAMonthInWhichSummerTimeBegins) {
  constexpr std::int64_t kStart = 1804717800;  // 10 March 2027, 23:30
  SetTimeZone("Europe/Berlin");
  for (int day = 0; day <= 30; ++day) {
    SetTime(kStart + day * 86'400);
    Start();
    if (day % 5 != 3) PlayChallenges(game);
    if (day == 30) break;
    game.Play(6);
    PrefsUtil::Save();
    game.Kill();
  }
  ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  EXPECT_EQ(PreferencesMgr::Instance()->daily_challenge.size(), 32) << "to the 10th of April";
  server.Do([](server::Game& game) {
    const auto count = [&](const char* source) -> int {
      return game.database.Row("SELECT sum(count) AS n FROM bookings WHERE source = ?", source)["n"];
    };
    // Six days were left out, and one passed between two visits when the clocks were set forward.
    EXPECT_EQ(count("challenge"), 25);
    EXPECT_EQ(count("past challenge"), 7);
    EXPECT_EQ(count("challenge chest"), (25 + 7) / CommonVOStatic::Get().crownNeedCups);
  });
}

// The connection holds, and it is tomorrow there.
TEST_F(ServerClockTest, PaysTheChallengeOfTheDateToWhichThePlayerHasFlown) {
  Start();
  PlayChallenges(game);
  SetTimeZone("Pacific/Kiritimati");
  game.Play(7);
  ASSERT_TRUE(game.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
  PlayChallenges(game);
  ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  server.Do([](server::Game& game) {
    EXPECT_EQ(game.database.Row("SELECT count(*) AS n FROM bookings WHERE source = 'challenge'")["n"], 2);
  });
}

TEST_F(ServerClockTest, BeginsTheDayAnew) {
  SetTime(1'800'010'800);  // 11:00 in Greenwich
  Start();
  PreferencesMgr::Instance()->interstitialLimit = 3;
  PreferencesMgr::Instance()->spinConsumeCount = 5;
  Clock::JumpWallClock(kDay);
  EXPECT_EQ(StartAgain(), 3) << "on the device alone";
  int starts = PreferencesMgr::Instance()->loginGameTodayTimes;
  for (const char* zone : {"Pacific/Auckland", "UTC", "Pacific/Honolulu", "UTC"}) {
    SetTimeZone(zone);
    EXPECT_EQ(StartAgain(), 3) << zone;
    starts = zone == std::string("Pacific/Auckland") ? 1 : starts + 1;  // it is midnight there
    EXPECT_EQ(PreferencesMgr::Instance()->loginGameTodayTimes, starts) << zone;
  }
  SetTime(1'800'010'800 + 2 * 86'400);
  game.Kill();
  game.Start();
  EXPECT_TRUE(game.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
  game.Play(0.2f);
  ASSERT_FALSE(AppGlobal::Get().IsGameStart);
  PrefsUtil::Save();
  game.Kill();
  Start();
  EXPECT_EQ(PreferencesMgr::Instance()->interstitialLimit, 0) << "the first start was killed while it loaded";
  EXPECT_EQ(PreferencesMgr::Instance()->loginGameTodayTimes, 1);
  EXPECT_EQ(PreferencesMgr::Instance()->spinConsumeCount, 1);
  EXPECT_EQ(PreferencesMgr::Instance()->gamesTotalDays, 2);
}

// Phones leave the game's network on for a while when the player goes.
TEST_F(ServerClockTest, CountsTheTimeAwayWhateverHasArrivedMeanwhile) {
  Start();
  Raise(AppMsg::App_Focus_False);
  Clock::Advance(OfflineModel::kLongest);
  bool hasArrived = false;  // with the time at which the player left
  WSNetDispatcher::Instance()->AddOnceListener(S2C_heartbeat::wireName, {&game, [&] { hasArrived = true; }});
  WSNetMgr::Instance()->Send(C2S_heartbeat());
  ASSERT_TRUE(game.PlayUntil([&] { return hasArrived; }));
  Raise(MainThreadMsg::App_Focus_True);
  game.Play(0.1f);
  ASSERT_TRUE(OfflineModel::GetOffer());
  EXPECT_EQ(OfflineModel::GetOffer()->row, OfflineModel::kLongest);
}

// Players who leave the game open get their new day too, in the middle of a round.
TEST_F(ServerClockTest, BeginsTheDayAnewInAGameThatStaysOpen) {
  SetTime(1'800'010'800);
  Start();
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  int Preferences::*const counters[] = {&Preferences::comboDiamondLimit,
                                        &Preferences::diamondCoverLimit,
                                        &Preferences::rocketDiamondLimit,
                                        &Preferences::interstitialLimit,
                                        &Preferences::todayVideo,
                                        &Preferences::gpCardTodayRewardCount,
                                        &Preferences::dayReceiveBigPPCardTime,
                                        &Preferences::dayReceiveBigCoinTime,
                                        &Preferences::gamesToday,
                                        &Preferences::outputDiamondToday,
                                        &Preferences::outputWasteOpenCount,
                                        &Preferences::outputDisplayDiamondToday};
  for (const auto counter : counters) prefs.*counter = 3;
  prefs.outputCashToday = 3;
  prefs.playTipShowToday = true;
  int Preferences::*const uses[] = {&Preferences::spinConsumeCount, &Preferences::spinRefreshConsumeCount,
                                    &Preferences::magicConsumeCount, &Preferences::rocketConsumeCount};
  for (const auto count : uses) prefs.*count = 5;
  Find<RaffleModel>()->extraInfo->is_free = 0;
  const int starts = prefs.gameStartCount, days = prefs.gamesTotalDays;
  PlayerGameData::Instance()->roundMoves = 7;

  SetTime(1'800'010'800 + 86'400);
  EXPECT_TRUE(game.PlayUntil([&] { return prefs.gamesTotalDays == days + 1; }));
  game.Play(1);
  for (const auto counter : counters) EXPECT_EQ(prefs.*counter, 0) << std::size(counters);
  EXPECT_EQ(prefs.outputCashToday, 0);
  EXPECT_FALSE(prefs.playTipShowToday);
  EXPECT_EQ(Find<RaffleModel>()->extraInfo->is_free, 1) << "there is a free ticket";
  for (const auto count : uses) EXPECT_EQ(prefs.*count, 1) << "the next is the first";
  EXPECT_EQ(prefs.gameStartCount, starts);
  EXPECT_EQ(prefs.loginGameTodayTimes, 0) << "a reconnect is no start";
  EXPECT_EQ(Find<LoginModel>()->loginData->login_cnt, 1);
  EXPECT_EQ(PlayerGameData::Instance()->roundMoves, 7) << "the round goes on";
}

TEST_F(ServerClockTest, ATrialSkinThatEndsDuringARoundStaysOnTheTableUntilTheNext) {
  Start();
  PlayerGameData& data = *PlayerGameData::Instance();
  Skins::ApplySkin(*BaseVOModel<ThemeConfigVO>::Instance()->GetVO(kTrialSkin));
  data.roundMoves = data.roundTime = 1;
  SetTime(DateTimeMgr::GetCurrTimestamp() + 3601);
  EXPECT_TRUE(game.PlayUntil([&] { return !Skins::IsSkinOnTrial(kTrialSkin); }));
  EXPECT_EQ(data.prefs->currentSkinBack, kTrialSkin);
  data.StartNextRound();
  EXPECT_EQ(data.prefs->currentSkinBack, 10001);
}

// Here it begins in the evening for Americans, whose calendar is still closed at the next noon, and in the
// morning for the Japanese.
TEST_F(ServerClockTest, CallsPlayersBackWhenTheCalendarIsOpenAndIfTheyHaveAgreed) {
  Start();
  SetTimeZone("America/New_York");
  SetTime(DateTimeMgr::GetServerNextDay() + 3600);
  game.Play(7);
  ASSERT_TRUE(game.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
  const std::int64_t open = DateTimeMgr::GetServerNextDay();
  const auto leave = [open] {
    Find<InfoModel>()->Info.basic->daily_check_in = {.day = 1, .next_time = static_cast<int>(open)};
    Raise(AppMsg::App_Focus_False);
  };
  std::int64_t start = 0;
  const auto isReminded = [&] {
    server.Do([&](server::Game& game) {
      start = game.database.Row(
          "SELECT ifnull(max(start), 0) AS start FROM reminders "
          "WHERE type = 'checkIn_remind'")["start"];
    });
    return start > 0;
  };
  leave();
  game.Play(1);
  EXPECT_FALSE(isReminded());
  PreferencesMgr::Instance()->isAgreePrivacy = true;
  game.Play(1);
  leave();
  ASSERT_TRUE(game.PlayUntil(isReminded));
  EXPECT_GE(start, open);
  EXPECT_LT(start, open + 86400);
  Raise(MainThreadMsg::App_Focus_True);
  SetTimeZone("Asia/Tokyo");
  SetTime(open - 3600);
  game.Play(1);
  leave();
  ASSERT_TRUE(game.PlayUntil([&] { return isReminded() && start < open + 6 * 3600; }));
}

// The game stays open from five in the afternoon to five in the morning, and the server has a day of its own.
struct EveningTest : ServerClockTest, testing::WithParamInterface<const char*> {
  static constexpr std::int64_t kHour = 3600, kWholeDay = 24 * kHour;

  EveningTest() : ServerClockTest(Operation()) {}
  static nlohmann::json Operation() {
    nlohmann::json operation = PlayedServer::ReadOperation();
    operation["conf"]["day_begins"] = 10;  // while players in the US sleep
    return operation;
  }
  void WatchVideo() {
    const int before = PreferencesMgr::Instance()->allVideo;
    PaidVideos::Instance()->Watch({QMAdConst::UNDO});
    EXPECT_TRUE(game.PlayUntil([&] { return PreferencesMgr::Instance()->allVideo > before; }));
  }
  template<class Component>
  std::string Read(UICtrlEvent open, const char* screen, Ref<UiText> Component::*line) {
    Raise(open);
    const std::string text = (Shown<Component>(screen).*line)->GetText();
    Raise(AppMsg::KeyCode_Escape);
    game.Play(0.5f);
    return text;
  }
};

TEST_P(EveningTest, BringsEverythingWhenThePlayerWasTold) {
  SetTimeZone(GetParam());
  const auto midnight = static_cast<std::int64_t>(DateTimeMgr::GetTimeStamp({2027, 2, 3}));
  SetTime(midnight - 7 * kHour);
  Start();
  game.CloseGreetings();
  const std::int64_t newDay = DateTimeMgr::GetServerNextDay();
  EXPECT_GE(newDay, midnight);
  EXPECT_LE(newDay, midnight + 6 * kHour) << "players sleep";
  Outbox::Instance()->Send(C2S_daily_check_in());
  Outbox::Instance()->Send(C2S_daily_sign_in());
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  for (const int hour : {17, 20, 23, 24, 26, 29}) {
    SCOPED_TRACE(hour);
    const std::int64_t now = midnight + (hour - 24) * kHour;
    SetTime(now);
    const bool isNewDay = now >= newDay, isNewDate = now >= midnight;
    ASSERT_TRUE(game.PlayUntil([&] {
      return prefs.gamesTotalDays == 1 + isNewDay && prefs.date == (isNewDate ? "20270203" : "20270202");
    }));
    game.CloseGreetings();
    const auto left = [](std::int64_t time) {
      return DateTimeMgr::GetTimeLeftText(DateTimeMgr::GetServerCurrTimeInterval(time));
    };
    const std::int64_t next = newDay + isNewDay * kWholeDay, tasks = midnight + isNewDate * kWholeDay;
    EXPECT_THAT(Read(UICtrlMsg::C_OpenCheckInUI, "CheckInUI", &CheckInComponent::text_next),
                testing::HasSubstr(left(next)));
    EXPECT_THAT(
        Read(UICtrlMsg::C_OpenTaskAchievementUI, "TaskAchievenmentUI", &TaskAchievementsComponent::text_time),
        testing::HasSubstr(left(tasks)));
    EXPECT_EQ(CommonDataHelper::Instance()->IsCheckInDue(), isNewDay);
    EXPECT_EQ(CommonDataHelper::Instance()->IsSignInDue(), isNewDay);
    for (int video = 0; hour <= 20 && video < 5; ++video) WatchVideo();
    EXPECT_EQ(prefs.daily.empty(), isNewDate);
    EXPECT_EQ(prefs.todayVideo, isNewDay ? 0 : hour == 17 ? 5 : 10);
    EXPECT_EQ(prefs.allActiveDays, hour > 17);
  }
  EXPECT_EQ(prefs.playTipCount, 1) << "the rules wait for a start";
}

INSTANTIATE_TEST_SUITE_P(In, EveningTest,
                         testing::Values("America/New_York", "America/Los_Angeles", "Pacific/Honolulu"));

}  // namespace
}  // namespace velomir
