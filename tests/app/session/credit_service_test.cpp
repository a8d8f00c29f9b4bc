#include "app/session/credit_service.h"
#include "app/lobby/dialogs/celebrations.h"

#include <gtest/gtest.h>

#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/support/played_game.h"
#include "framework/core/config_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr int kSkin = 10002;  // costs 2,500

struct CreditServiceTest : testing::Test, Tracked {
  PlayedServer server;
  PlayedGame game{server.Url()};
  std::vector<bool> answers;

  void StartWith(int credit) {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    server.Do([=](server::Game& game) { game.database.Run("UPDATE players SET credit = ?", credit); });
    game.Kill();
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_EQ(CreditService::Instance()->GetCredit(), credit);
  }
  void OnAnswer(bool isBooked) { answers.push_back(isBooked); }
  bool Buy(int skin) {
    const ThemeConfigVO& row = *BaseVOModel<ThemeConfigVO>::Instance()->GetVO(skin);
    return CreditService::Instance()->Spend(std::abs(row.themePrice), {row, "themePrice"},
                                            {this, &CreditServiceTest::OnAnswer});
  }
  bool IsMine(int skin) {
    return std::ranges::count(PreferencesMgr::Instance()->skinPurchasedList, skin) > 0;
  }
  void Settle() {
    EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  }
};

TEST_F(CreditServiceTest, ReservesWhatIsSpentAndGivesTheSkinWhenItIsPaid) {
  StartWith(4000);
  EXPECT_TRUE(Buy(kSkin));
  EXPECT_FALSE(Buy(kSkin + 1)) << "the same money can't be spent twice";
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 1500);
  EXPECT_FALSE(IsMine(kSkin));
  Settle();
  EXPECT_TRUE(IsMine(kSkin));
  EXPECT_EQ(answers, std::vector{true});
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 1500);

  S2C_update_credit again;
  ASSERT_TRUE(again.FromJson(R"({"type":"S2C_update_credit","op":"before","data":{"credit":4000}})"));
  WSNetMgr::Instance()->ClientSimulationSendServerMsg(std::make_shared<S2C_update_credit>(again));
  game.Play(0.2f);
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 1500) << "an answer that comes twice counts once";
}

TEST_F(CreditServiceTest, GivesBackWhatTheServerRefuses) {
  StartWith(4000);
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET credit = 100"); });
  EXPECT_TRUE(Buy(kSkin));
  Settle();
  EXPECT_EQ(answers, std::vector{false});
  EXPECT_FALSE(IsMine(kSkin));
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 100) << "the server's word counts";
}

// The phone ends the game when the server has booked something, and hasn't said so yet.
TEST_F(CreditServiceTest, CountsNothingTwiceAfterANewStart) {
  StartWith(100);
  CreditService::Instance()->Grant(
      PlayedServer::kClaim, {BaseVOModel<EverydayDiamondNewVO>::Instance()->GetList()[0], "diamondRange"});
  game.Play(0.05f);
  PrefsUtil::Save();
  game.Play(0.05f);
  int booked = 100;
  while (booked == 100) {
    server.Do(
        [&](server::Game& game) { booked = game.database.Row("SELECT credit FROM players")["credit"]; });
  }
  game.Kill();
  game.Start();
  int most = 0;
  EXPECT_TRUE(game.PlayUntil([&] {
    most = std::max(most, CreditService::Instance()->GetCredit());
    return AppGlobal::Get().IsGameStart && Outbox::Instance()->IsSettled();
  }));
  EXPECT_EQ(most, 100 + PlayedServer::kClaim);
}

TEST_F(CreditServiceTest, CelebratesWhatTheServerHasBooked) {
  StartWith(100);
  const auto present = [&](int amount, const BaseVO& row, const char* column) {
    Celebrations::PresentCreditGain(amount, {row, column});
    EXPECT_FALSE(UIMgr::Instance()->IsExistUI("CongratulateUI")) << "before it is booked";
    Settle();
    game.Play(0.5f);
    return UIMgr::Instance()->IsExistUI("CongratulateUI");
  };
  EXPECT_FALSE(present(2000, *BaseVOModel<CommonVO>::Instance()->GetVO("crownRewardDiamonds"), "value"))
      << "a chest that nobody has won";
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 100);
  EXPECT_TRUE(present(PlayedServer::kClaim, BaseVOModel<EverydayDiamondNewVO>::Instance()->GetList()[0],
                      "diamondRange"));
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 100 + PlayedServer::kClaim);
}

}  // namespace
}  // namespace velomir
