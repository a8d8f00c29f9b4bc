#include "app/session/player_game_data.h"

#include <gtest/gtest.h>

#include "app/base/events/settings.h"
#include "app/config/constant_tables.h"
#include "app/game/table/game_play_world.h"
#include "app/support/played_game.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

struct PlayerGameDataTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};

  void SetUp() override {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
  }
};

TEST_F(PlayerGameDataTest, LimitsUndosSpinsAndTheRocket) {
  PlayerGameData& data = *PlayerGameData::Instance();
  const CommonVOStatic& common = CommonVOStatic::Get();
  for (int i = 1; i < common.undoCountLimit; ++i) data.CountUndo();
  EXPECT_EQ(data.prefs->undoDuration, 0);
  data.CountUndo();
  EXPECT_NEAR(static_cast<double>(DateTimeMgr::GetServerCurrTimeInterval(data.prefs->undoDuration)),
              common.undoCountTimeCool * 60, 5);
  EXPECT_EQ(data.prefs->undoCount, 0);

  for (int i = 1; i < common.spinCountLimit; ++i) data.CountSpin();
  EXPECT_EQ(data.prefs->spinColdStamp, 0);
  data.CountSpin();
  EXPECT_GT(data.prefs->spinColdStamp, 0);

  data.AddRocketTime(0);
  EXPECT_EQ(data.prefs->rocketDuration, common.rocketTime);
  for (int i = 0; i < 1000; ++i) data.AddRocketTime(0);
  EXPECT_EQ(data.prefs->rocketDuration, common.rocketTimeLimit * 60);
  // It burns only while nothing lies over the table.
  const auto burn = [&] {
    data.prefs->rocketDuration = common.rocketTimeLimit * 60;
    game.Play(3.1f);
    return common.rocketTimeLimit * 60 - data.prefs->rocketDuration;
  };
  game.Play(5);
  // Nor does a gift box come that nobody would see; it isn't lost, either.
  const_cast<CommonVOStatic&>(common).rocketCoolTime = 3;
  data.roundTime = 1;
  const auto hasGiftBox = [] { return GamePlayWorld::Get()->GetObject().Find("lihe") != nullptr; };
  EXPECT_EQ(burn(), 0) << "behind the rules";
  EXPECT_FALSE(hasGiftBox());
  Raise(UICtrlMsg_Logic::Ctrl_RulesClose);
  game.CloseGreetings();
  EXPECT_EQ(burn(), 3);
  EXPECT_TRUE(hasGiftBox());
}

}  // namespace
}  // namespace velomir
