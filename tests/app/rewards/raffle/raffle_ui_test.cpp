#include "app/rewards/raffle/raffle_ui.h"

#include "app/base/events/raffle.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/rewards/raffle/lottery_rank_ui.h"
#include "app/rewards/raffle/raffle_ctrl.h"
#include "app/rewards/raffle/raffle_reward_pop_ui.h"
#include "app/rewards/raffle/raffle_rules_ui.h"
#include "app/rewards/raffle/ticket_banner_ui.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

struct RaffleTest : ScreenTest {
  RaffleTest() {
    Add<RaffleModel>();
    Add<RaffleCtrl>();
    Add<RaffleUICtrl>();
    Add<RaffleRewardPopUICtrl>();
    Add<RaffleRulesUICtrl>();
    Add<LotteryRankUICtrl>();
    Add<TicketBannerUICtrl>();
    Conf& conf = Find<LoginModel>()->loginData.emplace().conf.emplace();
    conf.reward = {{0, 2, 1000, 0.13f}, {0, 3, 1, 0.002f}, {0, 2, 300, 0.27f}};
    conf.shop = {{800, 1}, {3600, 5}, {6400, 10}};
    conf.sale_rate = 0.05f;
    conf.sale_max = 0.3f;
    conf.ad_wait_time = 30;
    conf.daily_free = 1;
    Basic& basic = Find<InfoModel>()->GetBasic();
    basic.gifts_switch = true;
    basic.credit = 3000;
    prefs.raffleGuide_Game = true;
    DateTimeMgr::SetServerCurrTimestamp(100000);
  }
  static bool Waits(const char* request) { return !Outbox::Instance()->GetWaiting(request).empty(); }
  RaffleComponent& Raffle() { return Shown<RaffleComponent>("RaffleUI"); }
  ShopCellCom& Offer(int index) { return dynamic_cast<ShopCellCom&>(*Raffle().list_shop->GetRow(index)); }
  std::string Chances() {
    std::string chances;
    for (int i = 0; i < 3; ++i) {
      auto& row = dynamic_cast<LotteryAwardsChanceBinding&>(*Raffle().list_prizes->GetRow(i));
      chances += row.text_value->GetText() + " " + row.text_chance->GetText() + ", ";
    }
    return chances;
  }
};

TEST_F(RaffleTest, TellsTheServersOddsAndNoneWithoutATicket) {
  const std::string second = GetText("Gift_Diamonds", 1000), third = GetText("Gift_Diamonds", 300);
  Raise(UICtrlMsg::C_OpenRaffleUI);
  EXPECT_EQ(Chances(), fmt::format("$1 0%, {} 0%, {} 0%, ", second, third));
  Receive<S2C_common_raffle_extra_info>(
      R"({"ticket": 2, "probability": {"reward1": 0.002, "reward2": 0.0625, "reward3": 0.25}})");
  EXPECT_EQ(Chances(), fmt::format("$1 0.4%, {} 12.5%, {} 50%, ", second, third));
}

TEST_F(RaffleTest, ShowsOnlyThePrizesThatThereAre) {
  Conf& conf = *Find<LoginModel>()->loginData->conf;
  conf.reward.resize(1);
  conf.shop.resize(1);
  Raise(UICtrlMsg::C_OpenRaffleUI);
  ASSERT_EQ(Raffle().list_prizes->GetCount(), 1);
  const auto& prize = dynamic_cast<LotteryAwardsChanceBinding&>(*Raffle().list_prizes->GetRow(0));
  EXPECT_EQ(prize.text_value->GetText(), GetText("Gift_Diamonds", 1000));
  EXPECT_EQ(prize.cont_place->GetPage(), LotteryAwardsChanceBinding::Place::second);
  EXPECT_EQ(Raffle().text_firstPrize->GetText(), "?");
}

TEST_F(RaffleTest, ChecksThePriceThatItShows) {
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(R"({"cur_buy_cnt1": 2})");
  EXPECT_EQ(Offer(1).btn_buy->GetText(), "3,240");
  Click(*Offer(1).btn_buy);
  EXPECT_FALSE(Waits("C2S_common_raffle_pool_buy_ticket"));
  Receive<S2C_common_raffle_extra_info>(R"({"cur_buy_cnt1": 9})");
  EXPECT_EQ(Offer(1).btn_buy->GetText(), "2,520");
  ClickTwice(*Offer(1).btn_buy);
  const auto asked = Outbox::Instance()->GetWaiting("C2S_common_raffle_pool_buy_ticket");
  ASSERT_EQ(asked.size(), 1u);
  EXPECT_EQ(asked[0]->data.text, R"({"price":2520,"price_type":1})");
  EXPECT_FALSE(IsOpen("TicketBannerUI")) << "nothing is booked yet";
  Receive<S2C_common_raffle_pool_buy_ticket>("{}");
  EXPECT_EQ(Shown<TicketBannerComponent>("TicketBannerUI").text_number->GetText(), "+5");
  EXPECT_EQ(Raffle().fact_tickets->value->GetText(), "5");
  Raise(UICtrlMsg::TicketBannerUI_Open, 1);  // each closes only itself
  Pass(3);
  EXPECT_FALSE(IsOpen("TicketBannerUI"));
  EXPECT_EQ(UIMgr::Instance()->GetLayer(UILayerType::Highest).GetPartCount(), 0) << "it would take touches";
}

TEST_F(RaffleTest, TakesNoDiamondMoreThanTheDiscountLeaves) {
  Find<LoginModel>()->loginData->conf->sale_rate = 0.02f;
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(R"({"cur_buy_cnt0": 1, "cur_buy_cnt2": 7})");
  EXPECT_EQ(Offer(0).btn_buy->GetText(), "784");
  EXPECT_EQ(Offer(2).btn_buy->GetText(), "5,504");
}

TEST_F(RaffleTest, GivesATicketForAVideoWhenOneIsDue) {
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(R"({"ad_lefts": 2, "last_ad_buy_time": 98205})");
  EXPECT_EQ(Offer(0).state->GetPage(), ShopCellCom::State::buy) << "five seconds too soon";
  Receive<S2C_common_raffle_extra_info>(R"({"ad_lefts": 2, "last_ad_buy_time": 98200})");
  ASSERT_EQ(Offer(0).state->GetPage(), ShopCellCom::State::use);
  EXPECT_EQ(Offer(1).state->GetPage(), ShopCellCom::State::buy);
  Click(*Offer(0).btn_use);
  Pass(0.2f);
  const auto waiting = Outbox::Instance()->GetWaiting("C2S_common_raffle_pool_free_ticket");
  ASSERT_EQ(waiting.size(), 1u);
  EXPECT_EQ(waiting[0]->data.text, R"({"ad":true})") << "the day's free one is still there";
  EXPECT_FALSE(Offer(0).btn_use->IsEnabled()) << "another video would be for nothing";
  Receive<S2C_common_raffle_pool_free_ticket>("{}");
  EXPECT_EQ(Offer(0).state->GetPage(), ShopCellCom::State::buy);
  EXPECT_FALSE(Offer(0).btn_buy->IsEnabled()) << "somebody may still be tapping there";
  EXPECT_EQ(Raffle().text_adverts->GetText(), GetText("Raffle_Next_Video", "30:00", 1));
  Pass(1);
  EXPECT_TRUE(Offer(0).btn_buy->IsEnabled());
}

TEST_F(RaffleTest, TheDaysFreeTicketDoesntCostThatOfAVideo) {
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(R"({"ad_lefts": 2, "last_ad_buy_time": 98200})");
  Raise(CtrlMsg::GetFreeOrADTicketMsg);
  Click(*Offer(0).btn_use);
  Pass(0.2f);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_common_raffle_pool_free_ticket").size(), 2u);
}

TEST_F(RaffleTest, TellsAPrizeOnceAndFetchesIt) {
  const char* prize = R"({"rank": 7, "last_reward": 1, "credit": 300, "reward_type": 2})";
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(prize);
  auto& pop = Shown<RaffleRewardPopBinding>("RaffleRewardPopUI");
  EXPECT_EQ(pop.offer->amount->GetText(), "300");
  EXPECT_EQ(pop.cont_place->GetPage(), RaffleRewardPopBinding::Place::fourth);
  Click(*pop.btn_claim);
  Receive<S2C_common_raffle_extra_info>(prize);
  EXPECT_FALSE(Waits("C2S_get_common_raffle_reward")) << "it is still to be seen";
  Pass(1);
  EXPECT_TRUE(Waits("C2S_get_common_raffle_reward"));
  Receive<S2C_common_raffle_extra_info>(prize);
  EXPECT_FALSE(IsOpen("RaffleRewardPopUI")) << "it is on its way";
}

TEST_F(RaffleTest, OffersNothingMoreWhileAPrizeIsOnItsWay) {
  Add<RewardTransitionUICtrl>();
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(
      R"({"rank": 1, "last_reward": 1, "credit": 300, "reward_type": 2, "is_free": 1})");
  Pass(0.5f);
  Click(*Shown<RaffleRewardPopBinding>("RaffleRewardPopUI").btn_claim);
  Pass(1);
  Receive<S2C_get_common_raffle_reward>("{}");
  Receive<S2C_common_raffle_extra_info>(R"({"is_free": 1})");
  Pass(0.5f);
  EXPECT_TRUE(IsOpen("RewardTransitionUI"));
  EXPECT_FALSE(IsOpen("RaffleRewardPopUI"));
  Pass(3);
  EXPECT_TRUE(IsOpen("RaffleRewardPopUI"));
}

TEST_F(RaffleTest, FetchesThePrizeOnceForTheBackKeyToo) {
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(R"({"rank": 1, "last_reward": 1, "USDs": 1, "reward_type": 3})");
  Pass(0.5f);
  for (int press = 0; press < 2; ++press) Raise(AppMsg::KeyCode_Escape);
  Pass(1);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_get_common_raffle_reward").size(), 1u);
  EXPECT_FALSE(IsOpen("RaffleRewardPopUI"));
}

// While all tickets are taken nothing is sold, and the countdown's end brings the news.
TEST_F(RaffleTest, CountsDownToTheDraw) {
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Receive<S2C_common_raffle_extra_info>(R"({"reveal_time": 103725, "progress": 1})");
  EXPECT_EQ(Raffle().text_countdown->GetText(), GetText("Raffle_Draw_In", "01:02:05"));
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(Offer(i).btn_buy->IsEnabled());
  const std::string terms = Raffle().answer->GetText();
  Raise(CtrlMsg::FinishTickets, GetText("Raffle_Drawing"));
  EXPECT_EQ(Raffle().answer->GetText(), GetText("Raffle_Drawing"));
  Receive<S2C_common_raffle_extra_info>(R"({"reveal_time": 0})");
  EXPECT_EQ(Raffle().answer->GetText(), terms) << "there are tickets again";
}

TEST_F(RaffleTest, GreetsWithTheRulesOnce) {
  prefs.raffleGuide_Game = false;
  Raise(UICtrlMsg::C_OpenRaffleUI);
  Pass(1);
  ASSERT_TRUE(IsOpen("RaffleRulesUI"));
  Receive<S2C_common_raffle_extra_info>(R"({"is_free": 1})");
  EXPECT_FALSE(IsOpen("RaffleRewardPopUI")) << "first the rules";
  auto& rules = Shown<LotteryRulesBinding>("RaffleRulesUI");
  rules.list_rules->onRowClick(0);
  Pass(0.5f);
  EXPECT_EQ(rules.cont_page->GetPage(), 1);
  Click(*rules.btn_close);
  Pass(1);
  Receive<S2C_common_raffle_extra_info>(R"({"is_free": 1})");
  EXPECT_TRUE(IsOpen("RaffleRewardPopUI"));
  EXPECT_TRUE(prefs.raffleGuide_Game);
}

// The server's new day may fall into the player's evening.
TEST_F(RaffleTest, GreetsOnceAtTheSecondStartOfADay) {
  prefs.loginGameTodayTimes = 2;
  ASSERT_TRUE(Doors::IsOpen(CtrlMsg::OpenRaffle));
  Raise(CtrlMsg::OpenRaffle);
  EXPECT_TRUE(IsOpen("RaffleUI"));
  EXPECT_FALSE(Doors::IsOpen(CtrlMsg::OpenRaffle));
}

TEST_F(RaffleTest, ShowsWhoHasWonWhat) {
  Receive<S2C_common_raffle_history>(R"({"history": [
      {"NO": 3, "name": "Ann", "price": 300, "type": 2, "ticket": 4, "revealed_time": 86400},
      {"NO": 3, "name": "Bob", "price": 1, "type": 3}]})");
  Raise(UICtrlMsg::C_OpenRaffleUI);
  EXPECT_EQ(Raffle().btn_more->GetText() + Raffle().btn_more->text_price->GetText(), "Bob$1");
  Click(*Raffle().btn_more);
  auto& second =
      dynamic_cast<LotteryRankItemCom&>(*Shown<LotteryRankCom>("LotteryRankUI").list_winners->GetRow(1));
  EXPECT_EQ(second.GetText() + second.text_price->GetText() + " " + second.text_time->GetText(),
            "Ann300 " + GetText("Raffle_Winner", "2 " + GetText("Month_1"), 4));
}

TEST_F(RaffleTest, IsClosedWhereThereIsNoCash) {
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  Raise(UICtrlMsg::C_OpenRaffleUI);
  EXPECT_FALSE(IsOpen("RaffleUI"));
}

}  // namespace
}  // namespace velomir
