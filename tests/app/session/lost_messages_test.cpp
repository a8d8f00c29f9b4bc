#include <gtest/gtest.h>

#include "app/config/round_tables.h"
#include "app/protocol/profile.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/promises.h"
#include "app/support/played_game.h"
#include "framework/core/config_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "support/bad_network.h"

namespace velomir {
namespace {

// Somebody plays in turn on two phones. What they have is there wherever they go on.
struct LostMessagesTest : testing::TestWithParam<BadNetwork::Side> {
  PlayedServer server;
  BadNetwork network{server.Port(), {}};
  PlayedGame game{"ws://127.0.0.1:" + network.Port()};
  int wins = 0, credit = 0, promises = 0, left = 0;

  static bool IsSettled() {
    return Outbox::Instance()->IsSettled() && PreferencesMgr::ReadKept().preferences.empty();
  }
  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntil([] {
      EXPECT_FALSE(UIMgr::Instance()->IsExistUI("AffirmUI"));
      return AppGlobal::Get().IsGameStart && Outbox::Instance()->IsSettled();
    }));
    EXPECT_EQ(PreferencesMgr::Instance()->winTime, wins);
    EXPECT_EQ(CreditService::Instance()->GetCredit(), credit);
    EXPECT_EQ(PreferencesMgr::Instance()->promises.size(), promises);
  }
  void Win() {
    PreferencesMgr::Instance()->winTime = ++wins;
    CreditService::Instance()->Grant(PlayedServer::kClaim,
                                     *BaseVOModel<EverydayDiamondNewVO>::Instance()->GetVOByIndex(0),
                                     "diamondRange");
    credit += PlayedServer::kClaim;
    Promises::Make({});
    ++promises;
  }
  void End() {
    game.Play(0.05f);
    PrefsUtil::Save();
  }
};

TEST_P(LostMessagesTest, CostNothing) {
  for (int phone = 0; phone < 2; ++phone) {
    game.TakeOtherPhone();
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.SignIn());
    ASSERT_TRUE(game.PlayUntil(&IsSettled));
  }
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET login_days = 1"); });
  for (int after = 0; network.HasLostIt(); ++after) {
    SCOPED_TRACE(after);
    game.TakeOtherPhone();
    network.LoseMessage(GetParam(), after);
    Start();
    Win();
    if (promises > 3) {  // turned down, or paid with what isn't the server's
      PreferencesMgr::Instance()->promises.erase(PreferencesMgr::Instance()->promises.begin());
      --promises;
    }
    End();
    game.Kill();
    Start();
    ASSERT_TRUE(game.PlayUntil(&IsSettled));
    // It is laid away without a connection, and tells the rest when it is back.
    WSNetMgr::Instance()->Close();
    Promises::Make({});
    End();
    promises += std::exchange(left, 1);
    if (HasFailure()) break;
    std::printf("%d\n", after);
  }
}

INSTANTIATE_TEST_SUITE_P(Of, LostMessagesTest,
                         testing::Values(BadNetwork::Side::Client, BadNetwork::Side::Server));

}  // namespace
}  // namespace velomir
