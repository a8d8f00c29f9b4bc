#include <gtest/gtest.h>

#include "app/config/item_tables.h"
#include "app/session/played_game.h"
#include "app/session/player_game_data.h"
#include "engine/base/clock.h"
#include "framework/core/config_mgr.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr int kTrialSkin = 10008;
constexpr std::int64_t kDay = 86'400'000;  // milliseconds

struct ServerClockTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};

  ServerClockTest() { Clock::HoldStill(std::time(nullptr) * 1000); }
  ~ServerClockTest() override {
    Clock::Release();
    SetTimeZone("UTC");
  }
  static void SetTimeZone(const char* name) {
    setenv("TZ", name, 1);
    tzset();
  }
  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
  }
};

TEST_F(ServerClockTest, DecidesAboutTrialsAndCooldownsWhateverTheDeviceSays) {
  Start();
  PlayerGameData& data = *PlayerGameData::Instance();
  data.ApplySkin(*VOModel<ThemeConfigVO>::Instance()->GetVO(kTrialSkin));
  while (data.prefs->undoDuration == 0) data.CountUndo();
  const auto isRunning = [&] {
    game.Play(2);
    return data.IsSkinOnTrial(kTrialSkin) && data.prefs->currentSkinBack == kTrialSkin &&
           data.prefs->undoDuration > 0;
  };
  EXPECT_TRUE(isRunning());
  Clock::JumpWallClock(kDay);
  EXPECT_TRUE(isRunning()) << "a day ahead";
  Clock::JumpWallClock(-31 * kDay);
  EXPECT_TRUE(isRunning()) << "a month back";
  SetTimeZone("Asia/Tokyo");
  EXPECT_TRUE(isRunning()) << "in Tokyo";
  Clock::Advance(3601);
  game.Play(2);
  EXPECT_FALSE(data.IsSkinOnTrial(kTrialSkin));
  EXPECT_EQ(data.prefs->currentSkinBack, 10001);
  EXPECT_EQ(data.prefs->undoDuration, 0);
}

TEST_F(ServerClockTest, BeginsTheDayAnew) {
  Start();
  PreferencesMgr::Instance()->todayVideo = 3;
  PreferencesMgr::Instance()->spinConsumeCount = 5;
  const auto startAgain = [this] {
    game.Play(6);
    PrefsUtil::Save();
    game.Kill();
    Start();
    return PreferencesMgr::Instance()->todayVideo;
  };
  Clock::JumpWallClock(kDay);
  EXPECT_EQ(startAgain(), 3) << "on the device alone";
  server.Do([](server::Game& game) { game.clock.shift = 86'400; });
  EXPECT_EQ(startAgain(), 0);
  EXPECT_EQ(PreferencesMgr::Instance()->spinConsumeCount, 1);
  EXPECT_EQ(PreferencesMgr::Instance()->gamesTotalDays, 2);
}

}  // namespace
}  // namespace velomir
