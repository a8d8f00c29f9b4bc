#include <gmock/gmock.h>

#include <set>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/props.h"
#include "app/base/events/round.h"
#include "app/config/constant_tables.h"
#include "app/game/props/offered_rounds.h"
#include "app/game/table/round_offers.h"
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "engine/input/pointer_system.h"
#include "framework/ui/camera_mgr.h"
#include "screens/G020_awards.h"
#include "screens/G022_turnCard.h"
#include "screens/G031_diamondRewards.h"
#include "screens/QM203_congratulation.h"

namespace velomir {
namespace {

struct PropsTest : OfferedRounds {
  // Until offers may come.
  static void PlayForAWhile() {
    PlayerGameData::Instance()->roundMoves = RoundOffers::kMovesBetween;
    PlayerGameData::Instance()->roundTime = RoundOffers::kSecondsBetween;
  }
  static int Credit() { return CreditService::Instance()->GetCredit(); }
  void Watch(UiObject& button, const char* course) {
    phone.Play("video=" + std::string(course));
    Click(button);
    Pass(0.8f);
  }
};

TEST_F(PropsTest, DiamondsArePaidAsOfferedOnceTheVideoWasWatched) {
  for (const auto type : {DiamondRewardType::lihe, DiamondRewardType::combo, DiamondRewardType::card}) {
    Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, type);
    Pass(1);
    const auto& offer = Shown<DiamondRewardComponent>("DiamondRewardUI");
    const int before = Credit(), amount = ReadAmount(offer.offer->amount->GetText());
    for (const char* course : {"closed", "failed", "missing"}) {
      Watch(*offer.btn_free, course);
      EXPECT_EQ(Credit(), before) << course;
      EXPECT_TRUE(IsOpen("DiamondRewardUI")) << course;
    }
    Watch(*offer.btn_free, "watched");
    EXPECT_EQ(Credit(), before + amount);
    EXPECT_FALSE(IsOpen("DiamondRewardUI"));
  }
  EXPECT_EQ(prefs.rocketDiamondLimit, 1);
  EXPECT_EQ(prefs.diamondCoverLimit, 1);
}

TEST_F(PropsTest, ACoveredCardOffersItsCashOnce) {
  int offers = 0;
  UICtrlDispatcher::Instance()->AddListener(
      static_cast<std::uint32_t>(UICtrlMsg_Logic::PPCardUI_Open),
      {this, [&](const Payload& args) { offers += args.Get<RewardOffer>()->isCash; }});
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  player.Lay("display0: -5c ah; display1: -2c kd");
  player.Card("5c").cover = "ka";
  PlayForAWhile();
  for (int i = 0; i < 2; ++i) {
    player.Tap(player.Card("ah"));
    EXPECT_TRUE(player.Wait());
    Pass(1);
    EXPECT_EQ(offers, 1);
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
    EXPECT_TRUE(player.Wait());
  }
}

TEST_F(PropsTest, ACoverPaysOnce) {
  player.Lay("display0: -5c ah; display1: -2c kd");
  player.Card("5c").cover = "kazuan";
  for (int i = 0; i < 2; ++i) {
    player.Tap(player.Card("ah"));
    EXPECT_TRUE(player.Wait());
    EXPECT_EQ(player.Names(*player.world->displays[0]), "5c");
    EXPECT_EQ(RoundOffers::Has(RoundOffer::card), i == 0);
    RoundOffers::Take(RoundOffer::card);
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
    EXPECT_TRUE(player.Wait());
    EXPECT_EQ(player.Names(*player.world->displays[0]), "-5c ah");
  }
}

TEST_F(PropsTest, OffersWaitForRestingCards) {
  const Vec2 card = CameraMgr::Instance()->mainCamera->WorldToDisplay(
      player.world->displays[0]->TopCard()->GetObject().GetPosition());
  PointerSystem::Get().Press(0, card);
  PointerSystem::Get().Move(0, card + Vec2{0, 60});
  const auto touch = [&] {
    PointerSystem::Get().Press(0, card);
    PointerSystem::Get().Move(0, card + Vec2{0, 60});
    Pass(0.3f);
    PointerSystem::Get().Release(0, card);
    Pass(3);
  };
  int& moves = PlayerGameData::Instance()->roundMoves;
  PlayForAWhile();
  RoundOffers::Add(RoundOffer::card);
  RoundOffers::Add(RoundOffer::giftBox);
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "with a card in the player's hand";
  PointerSystem::Get().Release(0, card);
  moves = 9;
  touch();
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "in the first moves of a round";
  moves = 10;
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "while the player thinks";
  Click(*Table().com_rocket);
  Pass(1);
  Raise(UICtrlMsg_Logic::Ctrl_RocketClose);
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "when another dialog has just gone";
  for (int i = 0; i < 2; ++i) {
    touch();
    Click(*Shown<DiamondRewardComponent>("DiamondRewardUI").btn_close);
    Pass(3);
    EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "right after another offer";
    moves += 9;
    touch();
    EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "soon after another offer";
    ++moves;
    touch();
    EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "within a minute";
    PlayerGameData::Instance()->roundTime += RoundOffers::kSecondsBetween;
  }
  touch();
  EXPECT_FALSE(IsOpen("DiamondRewardUI"));
}

TEST_F(PropsTest, NothingInterruptsARoundThatIsAsGoodAsWon) {
  for (const auto& column : player.world->displays) {
    for (CardEntity* card : column->GetCards()) card->isFront |= card->GetIndex() > 0;  // six are hidden
  }
  PlayForAWhile();
  RoundOffers::Add(RoundOffer::card);
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI"));
  Raise(GamePlayUIModelMsg::UIEvent_Balloon_OnClick);
  EXPECT_TRUE(IsOpen("DiamondRewardUI")) << "the player has asked for this one";
  EXPECT_TRUE(RoundOffers::Has(RoundOffer::card)) << "it waits for the results";
}

TEST_F(PropsTest, AGiftBoxOpensWhateverTheCardsAreDoing) {
  const auto open = [this] {
    Raise(GamePlayUIModelMsg::UIEvent_Balloon_OnClick);
    Click(*Shown<DiamondRewardComponent>("DiamondRewardUI").btn_close);
    EXPECT_TRUE(player.Wait());
    EXPECT_EQ(player.FindFault(), "");
  };
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  Pass(1);
  open();
  EXPECT_EQ(player.world->stock->GetCount(), 24);

  player.Lay("display0: -ah 5c; display1: kd");
  prefs.magicCount = 1;
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  open();
  EXPECT_EQ(player.Card("ah").GetMapEntity().mapType, MapType::foundation);

  const Vec2 card = CameraMgr::Instance()->mainCamera->WorldToDisplay(
      player.world->displays[0]->TopCard()->GetObject().GetPosition());
  PointerSystem::Get().Press(0, card);
  PointerSystem::Get().Move(0, card + Vec2{0, 60});
  Raise(GamePlayUIModelMsg::UIEvent_Balloon_OnClick);
  PointerSystem::Get().Release(0, card);
  EXPECT_TRUE(IsOpen("DiamondRewardUI"));
}

TEST_F(PropsTest, OffersEndWithTheirRound) {
  for (const auto& card : player.world->cardList) card->cover.clear();
  RoundOffers::Add(RoundOffer::card);
  player.world->saveSystem->CollectAndWin();
  Pass(10);
  EXPECT_TRUE(player.isWon);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "nothing comes between the last card and the results";

  RoundOffers::Clear();  // as the results do
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  Pass(10);
  PlayForAWhile();
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI"));
}

TEST_F(PropsTest, WhoTapsACardBesideAGiftBoxMeansTheCard) {
  player.Lay("display0: 6c; display2: 5h");
  Raise(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound);
  const CardEntity& card = player.Card("5h");
  const auto tapBelow = [&](Vec3 giftFromTouch) {
    SceneObject::FindInWorld("lihe")->SetPosition(card.GetObject().GetPosition() + giftFromTouch);
    player.Tap(card);
    player.Wait();
  };
  tapBelow({0.45f, 0.6f});  // under the balloon, left of the gift
  EXPECT_FALSE(IsOpen("DiamondRewardUI"));
  EXPECT_EQ(player.Names(*player.world->displays[0]), "6c 5h");
  tapBelow({0, 0.1f});
  EXPECT_TRUE(IsOpen("DiamondRewardUI"));
}

TEST_F(PropsTest, AGiftBoxWaitsBehindADialogAndMakesRoomForAnotherReward) {
  const auto fly = [this] {
    const SceneObject& box = *SceneObject::FindInWorld("lihe");
    const float before = box.GetPosition().x;
    Pass(1);
    return box.GetPosition().x - before;
  };
  Raise(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound);
  Pass(1);
  EXPECT_GT(fly(), 1);
  Click(*Table().com_rocket);
  Pass(1);
  ASSERT_TRUE(IsOpen("GameRocketUI"));
  EXPECT_EQ(fly(), 0);
  Raise(UICtrlMsg_Logic::Ctrl_RocketClose);
  Pass(0.5f);
  EXPECT_NE(fly(), 0);
  Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::card);
  Pass(1);
  ASSERT_TRUE(IsOpen("DiamondRewardUI"));
  EXPECT_FALSE(SceneObject::FindInWorld("lihe"));
}

TEST_F(PropsTest, NoOfferTakesAGiftBoxAwayThatThePlayerReachesFor) {
  const Vec2 card = CameraMgr::Instance()->mainCamera->WorldToDisplay(
      player.world->displays[0]->TopCard()->GetObject().GetPosition());
  const auto moveAndPause = [&] {
    PointerSystem::Get().Press(0, card);
    PointerSystem::Get().Move(0, card + Vec2{0, 60});
    Pass(0.3f);
    PointerSystem::Get().Release(0, card);
    Pass(3);
  };
  PlayForAWhile();
  Raise(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound);
  RoundOffers::Add(RoundOffer::card);
  moveAndPause();
  EXPECT_FALSE(IsOpen("DiamondRewardUI"));
  EXPECT_TRUE(SceneObject::FindInWorld("lihe"));
  Pass(20);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "the player thinks";
  moveAndPause();
  EXPECT_TRUE(IsOpen("DiamondRewardUI")) << "the gift box has gone by";
}

TEST_F(PropsTest, ABigOfferComesAfterSomePaidOnesAndTwiceADay) {
  const CommonVOStatic& common = CommonVOStatic::Get();
  int paid = 0, big = 0;
  for (int i = 0; i < 60; ++i) {
    Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::combo);
    Pass(3);  // the last one's diamonds may still fly
    const int before = Credit();
    if (!IsOpen("BigDiamonsUI")) {
      Watch(*Shown<DiamondRewardComponent>("DiamondRewardUI").btn_free, "watched");
      ++paid;
      continue;
    }
    EXPECT_GE(std::exchange(paid, 0), common.diamondSpreedNeedRewardTimes);
    const auto& offer = Shown<BigDiaBinding>("BigDiamonsUI");
    const int amount = ReadAmount(offer.offer->amount->GetText());
    Watch(*offer.btn_collect, "watched");
    EXPECT_EQ(Credit(), before + amount);
    EXPECT_TRUE(IsOpen("BigDiamonsUI")) << "until they have landed";
    EXPECT_FALSE(offer.btn_close->IsEnabled()) << "nothing is turned down";
    Raise(CtrlMsg::Request_Delayed);  // no server answers here
    ++big;
  }
  EXPECT_EQ(big, common.diamondSpreedLimit);
}

TEST_F(PropsTest, AWandThatWasWonPlaysAHiddenCard) {
  player.Lay("display0: -ah 5c; display1: kd");
  prefs.magicCount = 0;
  Click(*Table().com_magic);
  Pass(0.5f);
  const auto& offer = Shown<TurnCardBinding>("GameMagicUI");
  Watch(*offer.btn_free, "closed");
  EXPECT_EQ(prefs.magicCount, 0);
  Watch(*offer.btn_free, "watched");
  Pass(3);
  EXPECT_EQ(player.Card("ah").GetMapEntity().mapType, MapType::foundation);
  EXPECT_EQ(prefs.magicCount, 0);
  EXPECT_EQ(prefs.daily["Get_N_Free_Magic_wands"], 1);
}

// Whoever has watched it has closed the offer since, and plays on.
TEST_F(PropsTest, AVideoThatIsProvedLatePaysAndDisturbsNothing) {
  player.Lay("display0: -ah 5c; display1: kd");
  prefs.magicCount = 0;
  phone.onShowVideo = {this, [] {}};
  const auto leave = [this](UiObject& video, UiObject& close) {
    Click(video);
    Pass(6);
    Click(close);
    Pass(1);
  };
  const auto prove = [this] {
    phone.EndVideo("watched");
    Pass(3);
  };
  Click(*Table().com_magic);
  const auto& wand = Shown<TurnCardBinding>("GameMagicUI");
  leave(*wand.btn_free, *wand.btn_close);
  prove();
  EXPECT_EQ(prefs.magicCount, 1);
  EXPECT_EQ(player.Names(*player.world->displays[0]), "-ah 5c");

  Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::combo);
  Pass(1);
  const auto& combo = Shown<DiamondRewardComponent>("DiamondRewardUI");
  const int amount = ReadAmount(combo.offer->amount->GetText()), before = Credit();
  leave(*combo.btn_free, *combo.btn_close);
  Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::lihe);
  Pass(1);
  prove();
  EXPECT_EQ(Credit(), before + amount);
  EXPECT_TRUE(IsOpen("DiamondRewardUI")) << "the next offer";
}

TEST_F(PropsTest, ARocketThatIsTurnedDownComesNoLonger) {
  std::set<std::string> offered;
  for (int i = 0; i < 20; ++i) {
    Click(*Table().com_rocket);
    offered.insert(Shown<AwardsCom>("GameRocketUI").offer->sentence->GetText());
    Raise(UICtrlMsg_Logic::Ctrl_RocketClose);
    Pass(1);
  }
  EXPECT_THAT(offered, testing::SizeIs(1));
}

TEST_F(PropsTest, TheRocketPaysTheTimeThatItOffers) {
  const int most = CommonVOStatic::Get().rocketTimeLimit * 60;
  const auto offer = [&](int secondsLeft) {
    prefs.rocketDuration = secondsLeft;
    Click(*Table().com_rocket);
    Pass(0.5f);
    return IsOpen("GameRocketUI");
  };
  for (const int secondsLeft : {0, most - 180, most - 89}) {
    ASSERT_TRUE(offer(secondsLeft));
    const auto& rocket = Shown<AwardsCom>("GameRocketUI");
    const int seconds = ReadSeconds(rocket.offer->sentence->GetText()), before = prefs.rocketDuration;
    Pass(5);
    EXPECT_EQ(prefs.rocketDuration, before) << "it doesn't burn behind an offer";
    EXPECT_GE(seconds, 89);
    Watch(*rocket.btn_free, "watched");
    EXPECT_NEAR(prefs.rocketDuration, before + seconds, 2);
  }
  EXPECT_FALSE(offer(most));
}

TEST_F(PropsTest, RandomRoundsAreOfferedOnlyWhatIsPaid) {
  for (const char* videos : {"watched", "closed", "missing"}) {
    const int before = prefs.allVideo;
    for (std::uint32_t seed = 1; seed <= 25; ++seed) {
      ASSERT_EQ(PlayRound(seed, videos), "") << videos << " " << seed << "\n" << player.record;
    }
    EXPECT_EQ(prefs.allVideo > before, videos == std::string("watched")) << videos;
    Pass(5);
  }
  EXPECT_THAT(offers, testing::UnorderedElementsAre(testing::Pair("DiamondRewardUI", testing::Gt(50)),
                                                    testing::Pair("BigDiamonsUI", testing::Gt(5)),
                                                    testing::Pair("GameRocketUI", testing::Gt(50)),
                                                    testing::Pair("GameMagicUI", testing::Gt(50))));
}

}  // namespace
}  // namespace velomir
