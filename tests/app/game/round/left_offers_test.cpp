#include "app/game/round/left_offers.h"

#include <cmath>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/cashout/cash/pp_card_ui.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/game/challenge/daily_challenge_ui.h"
#include "app/game/props/diamond_reward_ui.h"
#include "app/game/round/game_left_ui.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/round/game_record_ui.h"
#include "app/game/round/game_retry_ui.h"
#include "app/game/round/game_settle_ui.h"
#include "app/game/round/long_term_progress.h"
#include "app/game/table/round_offers.h"
#include "app/game/table/table_player.h"
#include "app/lobby/age/age_ui.h"
#include "app/lobby/dialogs/congratulate_ui.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/rating/rate_us_prefab.h"
#include "app/protocol/balance.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "engine/draw/display.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct LeftOffersTest : ScreenTest {
  LeftOffersTest() {
    Add<QmUIToolCtrl>();
    Add<DailyChallengeModel>();
    Add<GamePlayUIModel>();
    Add<GpCardCtrl>();
    Add<GamePlayUICtrl>();
    Add<RewardTransitionUICtrl>();
    Add<CongratulateUICtrl>();
    Add<GameSettleUICtrl>();
    Add<GameRecordUICtrl>();
    Add<GameRetryUICtrl>();
    Add<GameLeftUICtrl>();
    Add<DiamondRewardUICtrl>();
    Add<DailyChallengeUICtrl>();
    Add<PPCardUICtrl>();
    Add<AgeUICtrl>();
    App::UserInfo() = UserInfo{"1"};
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    phone.Play("video=watched");
    Raise(CtrlMsg::Game_Start);
    EXPECT_TRUE(player.Wait());
  }
  void Bring(std::initializer_list<RoundOffer> offers) {
    for (const RoundOffer offer : offers) RoundOffers::Add(offer);
  }
  void Win() {
    player.isWon = false;
    for (const auto& card : player.world->cardList) card->cover.clear();
    player.world->saveSystem->CollectAndWin();
    Pass(10);
    ASSERT_TRUE(player.isWon);
  }
  static UiList& List(const char* dialog) {
    return *dynamic_cast<LeftOffersCom&>(*Shown<UiComponent>(dialog).FindPart("left")).list;
  }
  // Whether they have to be collected before the next round.
  static bool IsUrgent(int row) {
    const auto& com = dynamic_cast<LeftOffersCom&>(*Shown<UiComponent>("GameSettleUI").FindPart("left"));
    const auto& offer = dynamic_cast<LeftOfferCom&>(*com.list->GetRow(row));
    return com.cont_until->GetPageName() == "round" && offer.cont_later->GetPageName() == "no";
  }
  // What they say and take.
  static std::vector<std::string> Rows(const char* dialog = "GameSettleUI") {
    std::vector<std::string> rows;
    for (int i = 0; i < List(dialog).GetCount(); ++i) {
      const auto& row = dynamic_cast<LeftOfferCom&>(*List(dialog).GetRow(i));
      const bool takesVideo = row.cont_price->GetPage() == LeftOfferCom::Price::video;
      rows.push_back(row.GetText() + (takesVideo ? ", video" : ""));
    }
    return rows;
  }
  static std::string ForVideo(const char* name) { return GetText(name) + ", video"; }
  static std::string Collect(int row, const char* dialog = "GameSettleUI") {
    auto& com = dynamic_cast<LeftOfferCom&>(*List(dialog).GetRow(row));
    const std::string amount = com.amount->GetText();
    const bool takesVideo = com.cont_price->GetPage() == LeftOfferCom::Price::video;
    ClickTwice(takesVideo ? *com.btn_video : *com.btn_collect);
    return amount;
  }
  // The server says yes to what was claimed.
  void BookCash() {
    Pass(1);
    if (!Outbox::Instance()->GetWaiting(C2S_update_spec_coin::wireName).empty()) {
      Receive<S2C_update_spec_coin>(
          fmt::format(R"({{"spec_coin": {}}})", CreditService::Instance()->GetPP()));
    }
    Pass(3);
  }
  static int CountDialogs() {
    int count = 0;
    for (const char* name : {"GameSettleUI", "GameRecordUI", "GameRetryUI", "CongratulateUI", "PPCardUI",
                             "DiamondRewardUI", "DailyChallengeUI", "AgeUI"}) {
      count += IsOpen(name) && Shown<UiComponent>(name).IsShown();
    }
    return count;
  }
  using Texts = std::vector<std::string>;

  TablePlayer player{{1080, 2400}};  // with room for all rows
};

TEST_F(LeftOffersTest, StandInTheResultsAndLeadBackThere) {
  prefs.gpCardRewardCount = 3;  // from now on cash takes videos
  CommonVOStatic::Get().freePaypalRewardRate = 0;
  auto& amounts = const_cast<GpCardVO&>(BaseVOModel<GpCardVO>::Instance()->GetList()[0]);
  amounts.rewardRange = {0.01f, 0.25f};
  amounts.rewardAverage = 0.13f;
  Bring({RoundOffer::combo, RoundOffer::card, RoundOffer::card, RoundOffer::promisedCash});
  Win();
  EXPECT_EQ(CountDialogs(), 1);
  EXPECT_TRUE(Shown<NewRecordBinding>("GameRecordUI").IsShown());
  Click(*Shown<NewRecordBinding>("GameRecordUI").btn_confirm);
  Pass(1);
  EXPECT_EQ(Rows(), (Texts{ForVideo("Left_First_Win"), ForVideo("Left_Cash"), ForVideo("Left_Card"),
                           ForVideo("Left_Card"), ForVideo("Left_Combo")}));

  const int before = CreditService::Instance()->GetCredit();
  const std::string diamonds = Collect(2);
  Pass(1);
  // Those of the round's cards are on their way too.
  while (!Outbox::Instance()->GetWaiting(C2S_update_credit::wireName).empty()) {
    Receive<S2C_update_credit>(fmt::format(R"({{"credit": {}}})", before + std::stoi(diamonds)));
  }
  Pass(1);
  EXPECT_TRUE(IsOpen("CongratulateUI"));
  EXPECT_EQ(CountDialogs(), 1);
  Click(*Shown<CongratulationsComponent>("CongratulateUI").btn_claim);
  Pass(3);
  EXPECT_EQ(Rows().size(), 4u);

  const auto amountOf = [](int row) {
    return dynamic_cast<LeftOfferCom&>(*List("GameSettleUI").GetRow(row)).amount->GetText();
  };
  const std::string nextCash = amountOf(1), cash = Collect(0);
  Pass(1);
  EXPECT_EQ(CountDialogs(), 1);
  EXPECT_EQ(Shown<PPCardCom>("PPCardUI").offer->amount->GetText(), cash);
  Click(*Shown<PPCardCom>("PPCardUI").btn_video);
  BookCash();
  EXPECT_EQ(fmt::format("+${:.2f}", CreditService::Instance()->GetPP()), cash);
  EXPECT_EQ(Rows(), (Texts{ForVideo("Left_Cash"), ForVideo("Left_Card"), ForVideo("Left_Combo")}));
  EXPECT_EQ(amountOf(0), nextCash) << "it pays what it has shown";

  Click(*Shown<SettlementBinding>("GameSettleUI").btn_close);
  EXPECT_FALSE(RoundOffers::Has(RoundOffer::card)) << "they have gone with their round";
}

TEST_F(LeftOffersTest, AMilestoneComesAgainUntilItIsCollected) {
  prefs.max_score = 1e6;  // no cash for beating it
  const LongTermRewardVO* first = LongTermProgress::CurrentLongTermStep();
  for (const char* button : {"btn_close", "btn_collect"}) {
    Win();
    ASSERT_EQ(Rows(), Texts{GetText("Left_First_Win")});
    EXPECT_FALSE(IsUrgent(0));
    Collect(0);
    EXPECT_EQ(LongTermProgress::CurrentLongTermStep(), first + 1) << "the next one, whenever this is paid";
    Click(*Shown<UiComponent>("PPCardUI").FindPart(button));
    BookCash();
    EXPECT_EQ(Rows().size(), button == std::string("btn_close") ? 1u : 0u);
    Click(*Shown<SettlementBinding>("GameSettleUI").btn_close);
    Pass(5);
  }
  EXPECT_FLOAT_EQ(static_cast<float>(CreditService::Instance()->GetPP()), first->reward);

  prefs.gpCardRewardCount = 2;  // one more is free, whichever it is
  prefs.winTime = 1000;
  Bring({RoundOffer::promisedCash});
  Win();
  ASSERT_EQ(Rows().size(), 2u);
  EXPECT_FALSE(IsUrgent(0));
  EXPECT_TRUE(IsUrgent(1));
  EXPECT_EQ(Rows()[1], ForVideo("Left_Cash")) << "as it is when those above it are collected";
  Collect(0);
  Pass(1);
  Click(*Shown<PPCardCom>("PPCardUI").btn_collect);
  BookCash();
  EXPECT_EQ(Rows(), Texts{ForVideo("Left_Cash")});

  prefs.longTermGpCardCurrentIndex = 0;
  for (const PpCardVO* card : PPCardCtrl::GetOpenCards()) prefs.newPPCardAlreadyRedeemIds.push_back(card->id);
  Click(*Shown<SettlementBinding>("GameSettleUI").btn_close);
  Pass(5);
  Win();
  EXPECT_EQ(Rows(), Texts{}) << "cash leads nowhere without a card";
}

TEST_F(LeftOffersTest, KeepWhatTheyHaveShown) {
  const auto read = [] {
    std::string amounts;
    for (int i = 0; i < List("GameRetryUI").GetCount(); ++i) {
      amounts += dynamic_cast<LeftOfferCom&>(*List("GameRetryUI").GetRow(i)).amount->GetText() + " ";
    }
    return amounts;
  };
  const auto lose = [&] {
    Raise(UICtrlMsg_Logic::UIEvent_GameOver);
    Pass(1);
    return read();
  };
  Bring({RoundOffer::card, RoundOffer::combo, RoundOffer::promisedCash});
  PlayerGameData::Instance()->roundMoves = RoundOffers::kMovesBetween;
  PlayerGameData::Instance()->roundTime = RoundOffers::kSecondsBetween;
  const std::string amounts = lose();
  for (int i = 0; i < 5; ++i) {
    Click(*Shown<GameRetryComponent>("GameRetryUI").btn_back);
    Pass(2);
    EXPECT_EQ(CountDialogs(), 0) << "none comes by itself right after it stood there";
    PlayerGameData::Instance()->roundCounter = 0;
    phone.Play("video=missing");
    EXPECT_EQ(lose(), amounts) << "also while no video is loaded";
  }
}

// It had promised something.
TEST_F(LeftOffersTest, ComeWithTheNextDealWhenTheRoundWasGivenUp) {
  PlayerGameData::Instance()->roundMoves = 1;
  PlayerGameData::Instance()->StartNextRound();
  Pass(5);
  EXPECT_FALSE(IsOpen("GameLeftUI"));
  Bring({RoundOffer::card});
  PlayerGameData::Instance()->StartNextRound();
  Pass(1);
  EXPECT_EQ(Rows("GameLeftUI"), Texts{ForVideo("Left_Card")});
  Click(*Shown<GameLeftCom>("GameLeftUI").btn_close);
  Pass(1);
  EXPECT_FALSE(RoundOffers::Has(RoundOffer::card));
}

// On a small phone, too, it is plain that there are more.
TEST_F(LeftOffersTest, ShowHalfARowWhenNotAllFindRoom) {
  Display::SetSize({720, 1280});
  Bring({RoundOffer::card, RoundOffer::combo, RoundOffer::giftBox, RoundOffer::promisedCash});
  Win();
  const UiList& list = List("GameSettleUI");
  ASSERT_GE(list.GetCount(), 4);
  EXPECT_EQ(std::fmod(list.GetSize().y, list.GetRow(1)->GetPosition().y), list.GetRow(0)->GetSize().y / 2);
  // Fewer of them don't push the dialog off the display.
  Click(*Shown<NewRecordBinding>("GameRecordUI").btn_confirm);
  Pass(1);
  const UiObject& frame = *Shown<UiComponent>("GameSettleUI").FindPart("frame");
  const float top = frame.GetPosition().y;
  for (const RoundOffer kind : {RoundOffer::promisedCash, RoundOffer::card, RoundOffer::combo}) {
    const int count = list.GetCount();
    RoundOffers::Take(kind);
    Pass(1);
    EXPECT_EQ(list.GetCount(), count - 1);
    EXPECT_EQ(frame.GetPosition().y, top);
    EXPECT_LT(top + frame.GetSize().y, 1280);
  }
}

TEST_F(LeftOffersTest, TheCalendarLeadsBackOnceItsRewardIsCollected) {
  prefs.max_score = 1e6;
  prefs.longTermGpCardCurrentIndex = 100;
  const_cast<GpCardVO&>(BaseVOModel<GpCardVO>::Instance()->GetList()[0]).probability = 0;
  prefs.daily_challenge[DailyChallengeModel::GetToday()].state = DailyChallengeModel::State::won;
  Bring({RoundOffer::challenge});
  Win();
  Collect(0);
  Pass(1);
  EXPECT_EQ(CountDialogs(), 1);
  Click(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_close);
  Pass(1);
  EXPECT_EQ(Rows(), Texts{GetText("Left_Challenge")}) << "it still waits";
  Collect(0);
  Pass(1);
  Click(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_collect);
  while (!Outbox::Instance()->GetWaiting(C2S_update_credit::wireName).empty()) {
    Receive<S2C_update_credit>(fmt::format(R"({{"credit": {}}})", CreditService::Instance()->GetCredit()));
  }
  Pass(5);
  Click(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_close);
  Pass(1);
  EXPECT_EQ(CountDialogs(), 1);
  EXPECT_EQ(Rows(), Texts{});
}

TEST_F(LeftOffersTest, ALostRoundHasThemToo) {
  Bring({RoundOffer::card});
  const auto lose = [this] {
    Raise(UICtrlMsg_Logic::UIEvent_GameOver);
    Pass(1);
    return Shown<GameRetryComponent>("GameRetryUI").text_undo->GetText();
  };
  EXPECT_EQ(lose(), GetText("Undo_Free"));
  EXPECT_EQ(Rows("GameRetryUI"), (Texts{ForVideo("Left_Card")}));
  phone.Play("video=closed");
  Collect(0, "GameRetryUI");
  Pass(1);
  EXPECT_EQ(Rows("GameRetryUI").size(), 1u) << "the video wasn't watched";
  phone.Play("video=watched");
  Collect(0, "GameRetryUI");
  Pass(1);
  EXPECT_EQ(Rows("GameRetryUI").size(), 0u);
  Raise(UICtrlMsg_Logic::Ctrl_FailClose);
  prefs.undoCount = 1;
  EXPECT_EQ(lose(), GetText("Undo_Video"));
}

TEST_F(LeftOffersTest, SayWhereTheyLead) {
  const auto lose = [] {
    Raise(UICtrlMsg_Logic::UIEvent_GameOver);
    const auto& left = dynamic_cast<LeftOffersCom&>(*Shown<UiComponent>("GameRetryUI").FindPart("left"));
    const std::string outlook = left.text_outlook->IsShown() ? left.text_outlook->GetText() : "";
    Raise(UICtrlMsg_Logic::Ctrl_FailClose);
    return outlook;
  };
  Bring({RoundOffer::card});
  EXPECT_EQ(lose(), "") << "to gift cards";
  Bring({RoundOffer::card, RoundOffer::promisedCash});
  EXPECT_EQ(lose(), PPCardCtrl::GetOutlook().text);
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  Bring({RoundOffer::card});
  EXPECT_EQ(lose(), "") << "to themes";
  for (const ThemeConfigVO& theme : BaseVOModel<ThemeConfigVO>::Instance()->GetList())
    prefs.skinPurchasedList.push_back(theme.id);
  EXPECT_EQ(lose(), GetText("Diamonds_No_Use"));
}

TEST_F(LeftOffersTest, TheAgeIsAskedBeforeAnyCashIsOffered) {
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  Find<InfoModel>()->GetBasic().gifts_age = 18;
  EXPECT_EQ(GpCardCtrl::CountLeftToday(), 0);
  prefs.longTermGpCardCurrentIndex = 100;      // no more milestones
  Bring({RoundOffer::cash, RoundOffer::age});  // the game has ended with results open
  Win();
  Raise(UICtrlMsg_Logic::Ctrl_NewScoreClose);
  Pass(1);
  EXPECT_EQ(Rows(), Texts{GetText("Left_Age")});
  Collect(0);
  Pass(1);
  EXPECT_EQ(CountDialogs(), 1);
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Find<InfoModel>()->GetBasic().gifts_age = 0;
  Click(*Shown<AgeCom>("AgeUI").btn_close);
  Pass(1);
  EXPECT_EQ(Rows(), Texts{GetText("Left_Cash")}) << "what the round has brought for those who are old enough";
}

TEST_F(LeftOffersTest, TheAgeIsNotAskedOnceAnotherPhoneHasToldIt) {
  prefs.longTermGpCardCurrentIndex = 100;
  Find<InfoModel>()->GetBasic().gifts_switch = false;
  Find<InfoModel>()->GetBasic().gifts_age = 18;
  Bring({RoundOffer::age});
  Win();
  Raise(UICtrlMsg_Logic::Ctrl_NewScoreClose);
  Pass(1);
  EXPECT_EQ(Rows(), Texts{GetText("Left_Age")});
  Find<InfoModel>()->GetBasic().gifts_age = 0;
  Raise(CtrlMsg::Info_Updated);
  Pass(1);
  EXPECT_EQ(Rows(), Texts{});
}

TEST_F(LeftOffersTest, TheyAskOnceADayHowThePlayerLikesTheGame) {
  Find<QmUIToolCtrl>()->Register<RateUsPrefab>();
  prefs.max_score = 1e6;
  prefs.longTermGpCardCurrentIndex = 100;
  prefs.gpCardTodayRewardCount = std::min(3, QMGpCardConstVOStatic::Get().dayLimitRewardCount);
  prefs.NoticeChanges();
  Pass(5);
  EXPECT_FALSE(IsOpen("RateUsPrefab")) << "nobody is interrupted for it";
  Add<GamePlayUICtrl>();  // as after a new start
  for (const Texts& rows : {Texts{GetText("Left_Rating")}, Texts{}}) {
    Win();
    EXPECT_EQ(Rows(), rows);
    if (!rows.empty()) {
      Collect(0);
      Pass(1);
      Click(*Shown<RateGiftCom>("RateUsPrefab").btn_close);
      Pass(1);
      EXPECT_EQ(Rows(), Texts{});
      ++prefs.gpCardRewardCount;  // a milestone, which the day doesn't count
      prefs.NoticeChanges();
    }
    Click(*Shown<SettlementBinding>("GameSettleUI").btn_close);
    Pass(5);
  }
}

}  // namespace
}  // namespace velomir
