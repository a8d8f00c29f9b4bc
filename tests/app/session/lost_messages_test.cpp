#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "app/base/events/challenge.h"
#include "app/config/round_tables.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/protocol/profile.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/promises.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/files/files.h"
#include "framework/core/config_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "screens/G028_dailyChallenges.h"
#include "support/bad_network.h"

namespace velomir {
namespace {

// Somebody plays on several phones, and each message is lost once: those of the game, or the server's.
struct LostMessagesTest : testing::TestWithParam<BadNetwork::Side> {
  PlayedServer server;
  BadNetwork network{server.Port(), {}};
  PlayedGame game{"ws://127.0.0.1:" + network.Port()};
  int wins = 0, credit = 0, promises = 0;

  // The game doesn't know yet that it has.
  bool HasServerAll() {
    std::string known;
    server.Do([&](server::Game& game) {
      known = game.database.Row(
          "SELECT max(CAST(value AS INTEGER)) || '' AS wins FROM preferences "
          "WHERE name = 'winTime'")["wins"];
    });
    return known == std::to_string(wins) && Outbox::Instance()->IsSettled();
  }
  void PassDay() {
    server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds; });
  }
  void ExpectEverything() {
    const Preferences& prefs = *PreferencesMgr::Instance();
    EXPECT_EQ(prefs.winTime, wins);
    EXPECT_EQ(CreditService::Instance()->GetCredit(), credit);
    EXPECT_EQ(std::ranges::count(prefs.promises, "", &RewardOffer::scene), promises);
    EXPECT_EQ(DailyChallengeModel::FindWaiting(), "");
  }
  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntil([] {
      EXPECT_FALSE(UIMgr::Instance()->IsExistUI("AffirmUI")) << "nobody has played elsewhere meanwhile";
      return AppGlobal::Get().IsGameStart && Outbox::Instance()->IsSettled();
    }));
    ExpectEverything();
  }
  void WinChallenge() {
    PreferencesMgr::Instance()->winTime = ++wins;
    DailyChallengeModel::GetRecord(DailyChallengeModel::GetToday())->state = DailyChallengeModel::State::won;
    Raise(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen);
    const int before = CreditService::Instance()->GetCredit();
    Click(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_collect);
    credit = CreditService::Instance()->GetCredit();
    EXPECT_GT(credit, before);
    Promises::Make({});
    ++promises;
  }
  // With what the disk has by then.
  void End() {
    game.Play(0.05f);
    PrefsUtil::Save();
    game.Kill();
  }
};

TEST_P(LostMessagesTest, CostNothingOnTwoPhones) {
  for (int phone = 0; phone < 2; ++phone) {
    game.TakeOtherPhone();
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.SignIn());
  }
  int left = 0;
  for (int after = 0; network.HasLostIt() && !HasFailure(); ++after) {
    SCOPED_TRACE(after);
    PassDay();
    game.TakeOtherPhone();
    network.LoseMessage(GetParam(), after);
    Start();
    WinChallenge();
    if (promises > 3) {
      auto& all = PreferencesMgr::Instance()->promises;
      all.erase(std::ranges::find(all, "", &RewardOffer::scene));
      --promises;
    }
    ASSERT_TRUE(game.PlayUntil([this] { return network.HasLostIt() || HasServerAll(); }));
    End();
    Start();
    ASSERT_TRUE(game.PlayUntil([this] { return HasServerAll(); }));
    // What is earned and promised without a connection is told when this phone is back.
    WSNetMgr::Instance()->Close();
    const auto& cards = *BaseVOModel<EverydayDiamondNewVO>::Instance()->GetVO(2);
    CreditService::Instance()->Grant(cards.showCoverReward, {cards, "diamondRange"});
    Promises::Make({});
    credit += left * cards.showCoverReward;
    promises += std::exchange(left, 1);
    End();
  }
}

TEST_P(LostMessagesTest, CostNothingAtASignIn) {
  for (int after = 0; network.HasLostIt() && !HasFailure(); ++after) {
    SCOPED_TRACE(after);
    PassDay();
    for (const auto& file : std::filesystem::directory_iterator(DataFolder())) remove_all(file);
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    PreferencesMgr::Instance()->winTime = 1;
    ++wins;
    network.LoseMessage(GetParam(), after);
    ASSERT_TRUE(game.SignIn());
    ASSERT_TRUE(game.PlayUntil([this] { return HasServerAll(); }));
    ExpectEverything();
    game.Kill();
  }
}

// One phone brings back what it promised without a connection, and the other's last words come meanwhile.
TEST(LateMessages, DropNoPromise) {
  PlayedServer server;
  BadNetwork network(server.Port(), {});
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  const auto changePhones = [&] {
    Raise(AppMsg::App_Pause_True);
    game.TakeOtherPhone();
    game.Start();
    ASSERT_TRUE(game.PlayUntil([] {
      SayYesWhenAsked();  // to go on here
      return AppGlobal::Get().IsGameStart;
    }));
  };
  game.Start();
  for (int phone = 0; phone < 2; ++phone) {
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.SignIn());
    changePhones();
  }
  constexpr int kMost = 6;
  for (int after = 0; after < kMost; ++after) {
    WSNetMgr::Instance()->Close();
    Promises::Make({.name = fmt::format("here {}", after)});
    changePhones();
    network.HoldBack(after);
    Promises::Make({.name = fmt::format("there {}", after)});
    changePhones();
  }
  for (int phone = 0; phone < 2; ++phone) {
    ASSERT_TRUE(game.PlayUntil([] { return PreferencesMgr::ReadKept().preferences.empty(); }));
    changePhones();
  }
  for (int after = 0; after < kMost; ++after) {
    EXPECT_TRUE(Promises::Find(fmt::format("here {}", after))) << after;
    EXPECT_TRUE(Promises::Find(fmt::format("there {}", after))) << after;
  }
}

INSTANTIATE_TEST_SUITE_P(Of, LostMessagesTest,
                         testing::Values(BadNetwork::Side::Client, BadNetwork::Side::Server),
                         [](const auto& side) { return side.index ? "TheServer" : "TheGame"; });

}  // namespace
}  // namespace velomir
