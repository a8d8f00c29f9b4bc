#include "app/base/events/days.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/config/round_tables.h"
#include "app/game/props/big_diamons_ui.h"
#include "app/game/props/diamond_reward_ui.h"
#include "app/game/props/game_magic_ui.h"
#include "app/game/props/game_rocket_model.h"
#include "app/game/props/game_rocket_ui.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/table/table_player.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/session/player_game_data.h"
#include "app/support/screen_test.h"
#include "engine/input/pointer_system.h"
#include "framework/core/config_mgr.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

// A round on the table, with all that it offers for videos.
struct PropsTest : ScreenTest {
  PropsTest() {
    Add<GamePlayUIModel>();
    Add<GamePlayUICtrl>();
    Add<RewardTransitionUICtrl>();
    Add<GameRocketModel>();
    Add<GameRocketUICtrl>();
    Add<GameMagicUICtrl>();
    Add<DiamondRewardUICtrl>();
    Add<BigDiamonsUICtrl>();
    Raise(CtrlMsg::Game_Start);
    EXPECT_TRUE(player.Wait());
  }
  static int Credit() { return CreditService::Instance()->GetCredit(); }
  static int ReadAmount(const UiText& text) {
    std::string digits = text.GetText();
    std::erase_if(digits, [](char sign) { return sign < '0' || sign > '9'; });
    return std::stoi(digits);
  }
  PlayInterfaceCom& Table() { return Shown<PlayInterfaceCom>("GamePlayUI"); }
  void Watch(UiObject& button, const char* course) {
    phone.Play("video=" + std::string(course));
    Click(button);
    Pass(0.8f);
  }

  // Takes or leaves the offer that lies over the table. Returns what is wrong with it.
  std::string Answer(const char* course);

  TablePlayer player;
};

TEST_F(PropsTest, DiamondsArePaidAsOfferedOnceTheVideoWasWatched) {
  for (const auto type : {DiamondRewardType::lihe, DiamondRewardType::combo, DiamondRewardType::card}) {
    Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, type);
    Pass(1);
    const auto& offer = Shown<DiamondRewardsCom>("DiamondRewardUI");
    const int before = Credit(), amount = ReadAmount(*offer.offer->amount);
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

TEST_F(PropsTest, OffersWaitForRestingCardsAndForTheirVideo) {
  const Vec2 card = CameraMgr::Instance()->mainCamera->WorldToDisplay(
      player.world->displays[0]->TopCard()->GetObject().GetPosition());
  PointerSystem::Get().Press(0, card);
  PointerSystem::Get().Move(0, card + Vec2{0, 60});
  Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::card);
  Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::lihe);
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "with a card in the player's hand";
  phone.Play("video=missing");
  PointerSystem::Get().Release(0, card);
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI")) << "without a video";
  phone.Play("video=watched");
  for (int i = 0; i < 2; ++i) {
    Pass(2);
    Click(*Shown<DiamondRewardsCom>("DiamondRewardUI").btn_close);
  }
  Pass(3);
  EXPECT_FALSE(IsOpen("DiamondRewardUI"));
}

TEST_F(PropsTest, ABigOfferComesAfterSomePaidOnesAndTwiceADay) {
  const CommonVOStatic& common = CommonVOStatic::Get();
  int paid = 0, big = 0;
  for (int i = 0; i < 60; ++i) {
    Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::combo);
    Pass(3);  // the last one's diamonds may still fly
    const int before = Credit();
    if (!IsOpen("BigDiamonsUI")) {
      Watch(*Shown<DiamondRewardsCom>("DiamondRewardUI").btn_free, "watched");
      ++paid;
      continue;
    }
    EXPECT_GE(std::exchange(paid, 0), common.diamondSpreedNeedRewardTimes);
    const auto& offer = Shown<BigDiaCom>("BigDiamonsUI");
    const int amount = ReadAmount(*offer.offer->amount);
    Watch(*offer.btn_collect, "watched");
    EXPECT_EQ(Credit(), before + amount);
    ++big;
  }
  EXPECT_EQ(big, common.diamondSpreedLimit);
}

TEST_F(PropsTest, AWandThatWasWonPlaysAHiddenCard) {
  player.Lay("display0: -ah 5c; display1: kd");
  prefs.magicCount = 0;
  Click(*Table().com_magic);
  Pass(0.5f);
  const auto& offer = Shown<TurnCardCom>("GameMagicUI");
  Watch(*offer.btn_free, "closed");
  EXPECT_EQ(prefs.magicCount, 0);
  Watch(*offer.btn_free, "watched");
  Pass(3);
  EXPECT_EQ(player.Card("ah").GetMapEntity().mapType, MapType::foundation);
  EXPECT_EQ(prefs.magicCount, 0);
  EXPECT_EQ(prefs.daily["Get_N_Free_Magic_wands"], 1);
}

TEST_F(PropsTest, TheRocketPaysTheMinutesThatItOffers) {
  const int most = CommonVOStatic::Get().rocketTimeLimit;
  const auto offer = [&](int minutesLeft) {
    prefs.rocketDuration = minutesLeft * 60;
    Click(*Table().com_rocket);
    Pass(0.5f);
    return IsOpen("GameRocketUI");
  };
  for (const int minutesLeft : {0, most - 3}) {
    ASSERT_TRUE(offer(minutesLeft));
    const auto& rocket = Shown<AwardsCom>("GameRocketUI");
    const int minutes = ReadAmount(*rocket.offer->sentence), before = prefs.rocketDuration;
    EXPECT_GE(minutes, 2);
    Watch(*rocket.btn_free, "watched");
    EXPECT_NEAR(prefs.rocketDuration, before + minutes * 60, 2);
  }
  EXPECT_FALSE(offer(most));
  phone.Play("video=missing");
  EXPECT_FALSE(offer(0)) << "nothing is offered that can't be had";
}

std::string PropsTest::Answer(const char* course) {
  const bool isBig = IsOpen("BigDiamonsUI");
  if (!isBig && !IsOpen("DiamondRewardUI")) return {};
  if (!player.world->IsIdle()) return "it covers a move";
  if (std::string(course) == "missing") return "it has no video";
  const UiComponent& offer = isBig ? static_cast<UiComponent&>(Shown<BigDiaCom>("BigDiamonsUI"))
                                   : Shown<DiamondRewardsCom>("DiamondRewardUI");
  const auto& frame = dynamic_cast<OfferFrameCom&>(*offer.FindPart("offer"));
  const int time = PlayerGameData::Instance()->roundTime, score = PlayerGameData::Instance()->roundScore;
  const int promised = std::string(course) == "watched" ? ReadAmount(*frame.amount) : 0;
  const int before = Credit();
  Click(*offer.FindPart(isBig ? "btn_collect" : "btn_free"));
  Pass(0.3f);
  if (Credit() != before + promised) return "it pays something else";
  if (promised == 0) Click(*offer.FindPart("btn_close"));
  if (IsOpen("BigDiamonsUI") || IsOpen("DiamondRewardUI")) return "it doesn't go";
  const bool hasCost =
      PlayerGameData::Instance()->roundTime > time + 1 || PlayerGameData::Instance()->roundScore < score - 10;
  return hasCost ? "it costs time or points" : "";
}

TEST_F(PropsTest, RandomRoundsAreOfferedOnlyWhatIsPaid) {
  std::map<std::string, int> videos;
  for (const char* course : {"watched", "closed", "missing"}) {
    phone.Play("video=" + std::string(course));
    for (std::uint32_t seed = 1; seed <= 25; ++seed) {
      Raise(CtrlMsg::ServerNewDays);
      player.Deal(seed);
      for (int step = 0; step < 250 && !player.IsOver(); ++step) {
        ASSERT_TRUE(player.Wait()) << course << " " << seed;
        if (step % 40 == 20) Raise(GamePlayUIModelMsg::UIEvent_Balloon_OnClick);
        if (step % 4 == 0) Pass(0.8f);
        ASSERT_EQ(Answer(course), "") << course << " " << seed << "\n" << player.record;
        if (!player.IsOver()) player.PlayOn();
      }
    }
    videos[course] = prefs.allVideo;
    Pass(5);
  }
  EXPECT_GT(videos["watched"], 50);
  EXPECT_EQ(videos["missing"], videos["watched"]);
}

}  // namespace
}  // namespace velomir
