#include <gtest/gtest.h>

#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/invite.h"
#include "app/base/events/offline.h"
#include "app/base/events/raffle.h"
#include "app/base/events/redeem.h"
#include "app/base/events/settings.h"
#include "app/base/events/tasks.h"
#include "app/base/events/themes.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/config/activity_tables.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/load_tables.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "screens/C501_invite.h"
#include "screens/C503_redeem.h"
#include "screens/C504_raffle.h"
#include "screens/CS601_taskAchievements.h"
#include "screens/CS609_basicInfo.h"
#include "screens/G006_skinShop.h"
#include "screens/G010_statistics.h"
#include "screens/G021_offlineGift.h"
#include "screens/G028_dailyChallenges.h"
#include "screens/PpCard.h"

namespace velomir {
namespace {

// Somebody has played on two phones, and signs in with both. They own what they had on either.
struct TwoPhonesTest : testing::TestWithParam<bool> {
  PlayedServer server;
  PlayedGame game{server.Url()};

  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.TellAge());
    game.CloseGreetings();
  }
  void Store(const char* change) {
    PreferencesMgr::Instance()->ImmediatelySendSave();
    game.Play(0.3f);
    server.Do([&](server::Game& game) { game.database.Run(change, App::UserInfo()->userId); });
  }

  void PlayForMonths() {
    PreferencesMgr& prefs = *PreferencesMgr::Instance();
    prefs.max_score = 2500;
    prefs.statistic = {.wonCount = 480, .failedCount = 120, .playedCount = 600, .fastestTime = 95};
    prefs.life["Win_N_Times_in_Common_Mode"] = 80;
    for (const QMTaskVO& task : BaseVOModel<QMTaskVO>::Instance()->GetList()) {
      if (task.isAchieve() && task.value <= 50)
        prefs.claim_achievements[task.taskKey][std::to_string(task.value)] = {};
    }
    prefs.claim_achievements.erase("Landing_account");
    prefs.daily_challenge_cups = 3;
    Store("UPDATE players SET credit = 40000, usd = 30000, pp = 15000 WHERE uid = ?");
    Store(
        "INSERT INTO days (player, day, videos) SELECT players.id, value, 20 FROM players, json_each('[1, 2, "
        "3, 4]') "
        "WHERE uid = ?");
    Store(
        "INSERT INTO bookings (player, time, day, currency, change, balance, source) "
        "SELECT id, 1, 0, 'credit', -2500, 0, 'skin 10002' FROM players WHERE uid = ?");
    Store(
        "INSERT INTO orders (player, time, day, kind, status, price, amount, currency, country, provider, "
        "email) SELECT id, 1, 0, 'gift', 3, 200000, 1, 'USD', 'US', 'Amazon', 'a@a.a' FROM players "
        "WHERE uid = ?");
    Store(
        "INSERT INTO players (uid, secret, invite_code, reg_time, invited_by, invited_time, befriended) "
        "SELECT 'friend', '', 'friend', 1, id, 1, 1 FROM players WHERE uid = ?");
  }
  void PlayForAWeek() {
    PreferencesMgr& prefs = *PreferencesMgr::Instance();
    prefs.max_score = 900;
    prefs.statistic = {.wonCount = 20, .failedCount = 5, .playedCount = 25, .fastestTime = 120};
    prefs.life["Win_N_Times_in_Common_Mode"] = 20;
    prefs.daily_challenge_cups = 2;
    Store("UPDATE players SET credit = 1234, usd = 5000, pp = 500 WHERE uid = ?");
    Store(
        "INSERT INTO days (player, day, videos) SELECT players.id, value, 10 FROM players, json_each('[4, "
        "5]') WHERE "
        "uid = ?");
    Store("INSERT OR IGNORE INTO draws (id) SELECT 1 FROM players WHERE uid = ?");
    Store("INSERT INTO tickets SELECT 1, id, 'free', 3, 1, 1 FROM players WHERE uid = ?");
  }

  template<class Component, class Open>
  Component& Look(Open open, const char* uiName) {
    Raise(open);
    if (!game.PlayUntil([=] { return IsOpen(uiName); })) throw std::runtime_error(uiName);
    game.Play(1);
    return Shown<Component>(uiName);
  }
};

TEST_P(TwoPhonesTest, BelongToOnePlayer) {
  const bool isNewPhonePoor = GetParam();
  Start();
  isNewPhonePoor ? PlayForMonths() : PlayForAWeek();
  ASSERT_TRUE(game.SignIn());
  const std::string uid = App::UserInfo()->userId;
  game.TakeOtherPhone();
  server.Do([](server::Game& game) { game.clock.shift += 3 * 3600; });
  Start();
  isNewPhonePoor ? PlayForAWeek() : PlayForMonths();
  ASSERT_TRUE(game.SignIn());
  ASSERT_TRUE(game.PlayUntil([&] { return App::UserInfo()->userId == uid; }));
  game.CloseGreetings();

  const auto& header = *Shown<BasicInfoBinding>("BasicInfoUI").com_Info;
  EXPECT_EQ(header.text_diamond->GetText(), "41,234");
  EXPECT_EQ(header.text_cash->GetText(), "$1.55");
  EXPECT_EQ(header.text_MaxScore->GetText(), "2,500");
  EXPECT_EQ(
      Look<OfflineGiftBinding>(UICtrlMsg_Logic::Ctrl_OfflineUI_Open, "OfflineUI").text_youGot->GetText(),
      GetText("Offline_Time", GetText("Duration_Hours", 3)))
      << "since the first phone was laid away";

  const auto& statistics = Look<StatisticsBinding>(UICtrlMsg_Logic::Ctrl_StatisticsOpen, "StatisticsUI");
  EXPECT_EQ(statistics.text_gameWon->value->GetText(), "500");
  EXPECT_EQ(statistics.text_gamePlayed->value->GetText(), "625");
  EXPECT_EQ(statistics.text_winRate->value->GetText(), "80%");
  EXPECT_EQ(statistics.text_fastestTime->value->GetText(), "01:35");

  const auto& tasks =
      Look<TaskAchievementsComponent>(UICtrlMsg::C_OpenTaskAchievementUI, "TaskAchievenmentUI");
  tasks.cont_group->Select(TaskAchievementsComponent::Group::achievements);
  EXPECT_EQ(dynamic_cast<GoalRowCom&>(*tasks.list_taskTreeList->GetRow(1)).fraction->GetText(),
            "100/" + WriteNumber(RowOf<QMTaskVO>(9).value))
      << "won rounds; fifty are paid";
  EXPECT_EQ(dynamic_cast<GoalRowCom&>(*tasks.list_taskTreeList->GetRow(0)).state->GetPage(),
            GoalRowCom::State::claim)
      << "the one for signing in";

  const auto& themes = Look<SkinShopCom>(UICtrlMsg_Logic::Ctrl_ThemesOpen, "ThemesUI");
  themes.cont_listType->Select(SkinShopCom::ListType::back);
  EXPECT_EQ(dynamic_cast<SkinItemComponent&>(*themes.list_shop->GetRow(1)).cell->state->GetPage(),
            ShopCellCom::State::use);

  EXPECT_EQ(Look<DailyChallengeComponent>(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen, "DailyChallengeUI")
                .text_cups->GetText(),
            "5/" + WriteNumber(CommonVOStatic::Get().crownNeedCups));
  const auto& raffle = Look<RaffleComponent>(UICtrlMsg::C_OpenRaffleUI, "RaffleUI");
  EXPECT_TRUE(game.PlayUntil([&] { return raffle.fact_tickets->value->GetText() == "3"; }));
  const auto& invitations = Look<InviteCom>(UICtrlMsg::C_OpenInviteUI, "InviteUI");
  EXPECT_TRUE(game.PlayUntil([&] { return invitations.list_friends->GetCount() == 1; }));

  const auto& cash = Look<PpCardRedeemCom>(UICtrlMsg::C_OpenCashUI, "PpCardRedeemPrefab");
  const auto readTask = [&](int row) {
    return dynamic_cast<const ConditionRowCom&>(*cash.list_tasks->GetRow(row)).fraction->GetText();
  };
  const PpCardVO& card = RowOf<PpCardVO>(1);
  EXPECT_EQ(readTask(3), GetText("Task_Progress", 100, card.propUseCount)) << "videos";
  EXPECT_EQ(PreferencesMgr::Instance()->allActiveDays, 6) << "both were active on one of them";
  CommonDataHelper::Instance()->OpenGiftRedeem();
  ASSERT_TRUE(game.PlayUntil([] { return !GetWalletOrders().empty(); }));
  EXPECT_EQ(GetWalletOrders()[0].name, GetText("Cash_Gift_Card", "$1", "Amazon"));
  const auto& redeem = Shown<RedeemComponent>("RedeemUI");
  EXPECT_EQ(redeem.com_giftRedeem->text_days->GetText(), GetText("Redeem_Own_Days", 6));
  EXPECT_EQ(redeem.com_cashRedeem->fact_cash->value->GetText(), "$3.50");
}

INSTANTIATE_TEST_SUITE_P(BothWays, TwoPhonesTest, testing::Bool());

}  // namespace
}  // namespace velomir
