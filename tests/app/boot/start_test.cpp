#include <gtest/gtest.h>

#include "app/game/table/card_entity.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/stock_entity.h"
#include "app/session/player_game_data.h"
#include "app/support/played_game.h"
#include "engine/draw/display.h"
#include "engine/input/pointer_system.h"
#include "framework/core/app.h"
#include "framework/core/t_application.h"
#include "framework/net/app_global.h"
#include "framework/ui/camera_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

bool IsDealt() {
  return GamePlayWorld::Get() && GamePlayWorld::Get()->IsIdle();
}

void Tap(const SceneObject& object) {
  const Vec2 point = CameraMgr::Instance()->mainCamera->WorldToDisplay(object.GetPosition());
  PointerSystem::Get().Press(0, point);
  PointerSystem::Get().Release(0, point);
}

TEST(Start, LeadsToATableThatCanBePlayed) {
  PlayedServer server;
  PlayedGame game(server.Url());
  Display::SetSize({720, 1280});
  game.Start();
  game.Play(0.05f);
  EXPECT_TRUE(UIMgr::Instance()->IsExistUI("LoadingUI"));
  int objects = 0;
  for (int start = 0; start < 3; ++start) {
    ASSERT_TRUE(game.PlayUntilStarted()) << "start " << start;
    EXPECT_FALSE(UIMgr::Instance()->IsExistUI("LoadingUI"));
    ASSERT_TRUE(game.PlayUntil(IsDealt));
    const GamePlayWorld& table = *GamePlayWorld::Get();
    EXPECT_EQ(table.stockWaster->GetCount(), 0);
    EXPECT_EQ(PlayerGameData::Instance()->GetRoundState(), RoundState::Dealt) << "a clean round";
    game.Play(0.6f);
    bool isTaught = false;  // as new players are
    while (BaseUI* greeting = UIMgr::Instance()->GetFrontDialog()) {
      isTaught |= greeting->uiName == "RulesUI";
      greeting->Close();
      game.Play(1);
    }
    EXPECT_EQ(isTaught, start == 0);
    Tap(table.stock->GetObject());
    game.Play(1);
    ASSERT_EQ(table.stockWaster->GetCount(), 1);
    EXPECT_TRUE(table.stockWaster->TopCard()->isFront);

    const int played = PlayerGameData::Instance()->roundTime;
    App::CurrApplication()->OnPause(true);
    game.Play(7);
    EXPECT_EQ(PlayerGameData::Instance()->roundTime, played) << "another app is in front";
    App::CurrApplication()->OnPause(false);
    game.Play(2);
    EXPECT_GT(PlayerGameData::Instance()->roundTime, played);

    App::Restart();
    game.Play(0.2f);
    EXPECT_FALSE(AppGlobal::Get().IsGameStart);
    // Nothing of the run before is left.
    if (start == 0) objects = Tracked::GetCount();
    EXPECT_NEAR(Tracked::GetCount(), objects, 10);
  }
}

}  // namespace
}  // namespace velomir
