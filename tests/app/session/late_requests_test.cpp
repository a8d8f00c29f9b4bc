#include <gmock/gmock.h>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/challenge.h"
#include "app/base/events/redeem.h"
#include "app/config/round_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/protocol/profile.h"
#include "app/rewards/offline/offline_model.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/host/desktop_host.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/ws_net_mgr.h"
#include "screens/G028_dailyChallenges.h"

namespace velomir {
namespace {

// What one phone couldn't send, while its player went on with another.
struct LateRequestsTest : testing::Test, Tracked {
  PlayedServer server;
  PlayedGame game{server.Url()};
  std::vector<std::string> tips;

  void Start() {
    game.Start();
    AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
                                           {this, &LateRequestsTest::OnTip});
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  }
  void OnTip(std::string text) { tips.push_back(std::move(text)); }
  void PassDay() {
    server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds; });
  }
  static void Exchange() {
    Raise(CtrlMsg::RedeemCash);
    SayYes();
  }
  static std::pair<int, double> Balances() {
    return {CreditService::Instance()->GetCredit(), CreditService::Instance()->GetUSD()};
  }
};

TEST_F(LateRequestsTest, AnExchangeOfTheDayBeforeYesterdayLapsesAndSaysSo) {
  Start();
  ASSERT_TRUE(game.TellAge());
  ASSERT_TRUE(game.SignIn());
  server.Do([](server::Game& game) { game.database.Run("UPDATE players SET credit = 900000"); });
  game.Kill();
  Start();
  const int price = static_cast<int>(CommonDataHelper::Instance()->GetExchangeCredit());
  const std::string day = WriteDay(DateTimeMgr::GetServerCurrTimestamp());
  WSNetMgr::Instance()->Close();
  Exchange();
  game.Play(0.1f);
  PrefsUtil::Save();

  game.TakeOtherPhone();
  PassDay();
  Start();
  ASSERT_TRUE(game.SignIn());
  ASSERT_TRUE(game.PlayUntil([&] { return CreditService::Instance()->GetCredit() == 900000; }));
  Exchange();
  const std::pair<int, double> after{900000 - price, CommonDataHelper::Instance()->GetExchangeUnits()};
  ASSERT_TRUE(game.PlayUntil([&] { return Outbox::Instance()->IsSettled() && Balances() == after; }));

  game.TakeOtherPhone();
  PassDay();
  tips.clear();
  Start();
  EXPECT_EQ(Balances(), after);
  EXPECT_THAT(tips, testing::Contains(GetText("Request_Lapsed", GetText("Name_Exchange", price), day)));
}

// Who plays once a month loses nothing, and whoever comes too late hears of it.
TEST_F(LateRequestsTest, ARewardWaitsForTwoMonths) {
  Start();
  for (const int days : {61, 63}) {
    tips.clear();
    const int before = CreditService::Instance()->GetCredit();
    WSNetMgr::Instance()->Close();
    CreditService::Instance()->Grant(
        4, {*BaseVOModel<EverydayDiamondNewVO>::Instance()->GetVO(1), "diamondRange"});
    game.Play(0.1f);
    PrefsUtil::Save();
    for (int day = 0; day < days; ++day) PassDay();
    game.Kill();
    Start();
    EXPECT_EQ(CreditService::Instance()->GetCredit() - before, days == 61 ? 4 : 0);
    EXPECT_EQ(std::ranges::count(tips, GetText("Request_Too_Late")), days == 61 ? 0 : 1);
  }
}

// One phone goes on with what the other has left, whatever they hadn't told or heard.
TEST_F(LateRequestsTest, TwoPhonesArePaidOnceForATimeAway) {
  const auto collect = [&] {
    dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
    PaidVideos::Instance()->Watch(*OfflineModel::GetOffer());
    ASSERT_TRUE(game.PlayUntil([] { return !OfflineModel::GetOffer() && Outbox::Instance()->IsSettled(); }));
  };
  Start();
  ASSERT_TRUE(game.SignIn());
  game.Play(6);
  for (const bool isPaidFirst : {false, true}) {
    SCOPED_TRACE(isPaidFirst);
    PassDay();
    game.Kill();
    Start();
    ASSERT_TRUE(OfflineModel::GetOffer());
    const int before = CreditService::Instance()->GetCredit();
    const auto income = static_cast<int>(OfflineModel::GetOffer()->amount);
    Promises::Make({.name = fmt::format("promised here {}", isPaidFirst)});
    if (isPaidFirst) collect();
    game.Play(0.05f);
    PrefsUtil::Save();

    game.TakeOtherPhone();
    Start();
    if (!isPaidFirst) {
      ASSERT_TRUE(game.SignIn());
      ASSERT_TRUE(OfflineModel::GetOffer());
      collect();
    }
    EXPECT_FALSE(OfflineModel::GetOffer());
    EXPECT_EQ(CreditService::Instance()->GetCredit(), before + income);

    game.TakeOtherPhone();
    Start();
    EXPECT_FALSE(OfflineModel::GetOffer());
    EXPECT_EQ(CreditService::Instance()->GetCredit(), before + income);
    EXPECT_TRUE(Promises::Find(fmt::format("promised here {}", isPaidFirst)));
  }
}

// However soon the game ends after it, and also without a connection.
TEST_F(LateRequestsTest, TwoPhonesArePaidOnceForAChallenge) {
  const auto day = [](bool isFirst) -> DailyChallengeRecord& {
    return std::next(PreferencesMgr::Instance()->daily_challenge.rbegin(), isFirst ? 0 : 1)->second;
  };
  const auto collect = [] {
    Raise(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen);
    Click(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_collect);
  };
  const auto isSettled = [] { return Outbox::Instance()->IsSettled(); };
  Start();
  ASSERT_TRUE(game.SignIn());
  game.TakeOtherPhone();
  Start();
  ASSERT_TRUE(game.SignIn());
  for (int missed = 0; missed < 3; ++missed) PassDay();
  game.Kill();
  for (const bool isConnected : {true, false}) {
    SCOPED_TRACE(isConnected);
    Start();
    game.CloseGreetings();
    day(isConnected).state = 1;
    PreferencesMgr::Instance()->ImmediatelySendSave();
    ASSERT_TRUE(game.PlayUntil([] { return PreferencesMgr::ReadKept().preferences.empty(); }));
    const int before = CreditService::Instance()->GetCredit();
    if (!isConnected) WSNetMgr::Instance()->Close();
    collect();
    const int after = CreditService::Instance()->GetCredit();
    EXPECT_GT(after, before);
    Raise(AppMsg::App_Pause_True);

    game.TakeOtherPhone();
    Start();
    EXPECT_EQ(CreditService::Instance()->GetCredit(), isConnected ? after : before);
    game.CloseGreetings();
    EXPECT_EQ(day(isConnected).state, isConnected ? 2 : 1);
    if (!isConnected) collect();
    ASSERT_TRUE(game.PlayUntil(isSettled));

    game.TakeOtherPhone();
    Start();
    EXPECT_EQ(day(isConnected).state, 2);
    EXPECT_EQ(PreferencesMgr::Instance()->daily_challenge_cups, isConnected ? 1 : 2);
    EXPECT_EQ(CreditService::Instance()->GetCredit(), after);
    game.Kill();
  }
}

}  // namespace
}  // namespace velomir
