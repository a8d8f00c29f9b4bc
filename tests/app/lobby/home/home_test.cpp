#include <gtest/gtest.h>

#include "app/base/events/challenge.h"
#include "app/base/events/home.h"
#include "app/base/events/round.h"
#include "app/base/events/settings.h"
#include "app/config/text.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/save_system.h"
#include "app/game/table/stock_entity.h"
#include "app/session/login_model.h"
#include "app/session/player_game_data.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/draw/display.h"
#include "engine/input/pointer_system.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/ui/camera_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "screens/CS603_gameWindows.h"
#include "screens/G002_main.h"
#include "screens/G003_playInterface.h"
#include "screens/G011_creer.h"
#include "screens/G018_newGame.h"
#include "screens/G028_dailyChallenges.h"

namespace velomir {
namespace {

// A player in the middle of a round.
struct HomeTest : testing::Test, Tracked {
  HomeTest() {
    Display::SetSize({720, 1280});
    game.Start();
    if (!game.PlayUntilStarted()) throw std::runtime_error("The game doesn't start");
    PreferencesMgr::Instance()->isPopPrivacy = true;
    Find<LoginModel>()->loginData->daily_sign_in.reset();
    Raise(UICtrlMsg_Logic::Ctrl_RulesClose);
    game.PlayUntil([] { return GamePlayWorld::Get()->IsIdle(); });
    game.CloseGreetings();
    TurnACard();
    moved = Table();
  }
  static SaveStepModel Table() { return GamePlayWorld::Get()->saveSystem->TakeModel(); }
  static MainComponent& Home() { return Shown<MainComponent>("MainUI"); }
  // It lives in real time, and the game may have lost it.
  void AwaitServer() {
    if (!IsOpen("ReconnectUI")) return;
    game.PlayUntil([] { return !IsOpen("ReconnectUI"); });
    game.Play(0.5f);
  }
  void Tap(const UiObject& part) { Tap(part.ToDisplay(part.GetSize() * 0.5f)); }
  void Tap(Vec2 point) {
    AwaitServer();
    PointerSystem::Get().Press(0, point);
    PointerSystem::Get().Release(0, point);
    game.Play(0.5f);
  }
  void GoBack() {
    AwaitServer();
    Raise(AppMsg::KeyCode_Escape);
    game.Play(0.5f);
  }
  void Answer(bool isYes) {
    const AffirmCom& question = Shown<AffirmCom>("AffirmUI");
    Tap(isYes ? *question.btn_affirm : *question.btn_cancel);
  }
  void TurnACard() {
    game.PlayUntil([] { return GamePlayWorld::Get()->IsIdle(); });
    const Vec3 stock = GamePlayWorld::Get()->stock->GetObject().GetPosition();
    Tap(CameraMgr::Instance()->mainCamera->WorldToDisplay(stock));
    game.Play(1);
  }
  // Taps what leads to a screen, and comes back from there by the phone's key.
  void Visit(const UiObject& button, const char* from) {
    if (!button.IsShown()) return;
    Tap(button);
    const BaseUI* there = UIMgr::Instance()->GetFrontDialog();
    ASSERT_TRUE(there);
    const std::string name = there->uiName;
    EXPECT_NE(name, from);
    GoBack();
    EXPECT_FALSE(IsOpen(name.c_str())) << name;
    EXPECT_TRUE(IsOpen(from)) << name;
  }

  PlayedServer server;
  PlayedGame game{server.Url()};
  SaveStepModel moved;
};

TEST_F(HomeTest, EveryWayLeadsThereAndBackToTheTableAsItWas) {
  GoBack();
  ASSERT_TRUE(IsOpen("MainUI"));
  EXPECT_EQ(Home().btn_play->GetText(), GetText("Home_Continue"));
  const int seconds = PlayerGameData::Instance()->roundTime;
  const MainComponent& home = Home();
  for (const UiObject* way : std::initializer_list<const UiObject*>{
           home.btn_activity.Get(), home.btn_wakeUp.Get(), home.btn_invite.Get(), home.btn_offers.Get(),
           home.btn_raffle.Get(), home.btn_subscribe.Get(), home.btn_dailyChallenge.Get(),
           home.btn_task.Get(), home.btn_ranking.Get(), home.btn_themes.Get(), home.btn_spin.Get(),
           home.btn_redeem.Get()}) {
    Visit(*way, "MainUI");
  }
  Raise(CtrlMsg::OpenSetting);
  game.Play(0.5f);
  const CareerComponent& settings = Shown<CareerComponent>("CareerUI");
  for (const UiObject* way : std::initializer_list<const UiObject*>{
           settings.btn_signIn.Get(), settings.btn_statistics.Get(), settings.btn_rules.Get(),
           settings.btn_rate.Get(), settings.btn_balance.Get(), settings.btn_privacy.Get()}) {
    Visit(*way, "CareerUI");
  }
  GoBack();
  Tap(*Home().btn_play);
  EXPECT_FALSE(IsOpen("MainUI"));
  EXPECT_EQ(Table(), moved);
  EXPECT_LE(PlayerGameData::Instance()->roundTime, seconds + 1);
  EXPECT_TRUE(game.PlayUntil([=] { return PlayerGameData::Instance()->roundTime > seconds; }));
}

TEST_F(HomeTest, AHastyBackKeyOnlyClosesWhatLiesInFront) {
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  game.Play(0.5f);
  for (int press = 0; press < 2; ++press) {
    Raise(AppMsg::KeyCode_Escape);
    game.Play(0.1f);
  }
  EXPECT_FALSE(IsOpen("GameControlUI"));
  EXPECT_FALSE(IsOpen("MainUI"));
  game.Play(0.5f);
  GoBack();
  EXPECT_TRUE(IsOpen("MainUI"));
}

TEST_F(HomeTest, TheSettingsKnowWhoHasSignedInAndGivenANumber) {
  Raise(CtrlMsg::OpenSetting);
  game.Play(0.5f);
  const CareerComponent& settings = Shown<CareerComponent>("CareerUI");
  Tap(*settings.btn_mobile);
  EXPECT_TRUE(game.PlayUntil([&] { return !settings.btn_mobile->IsEnabled(); }));
  Tap(*settings.btn_signIn);
  Tap(*Shown<LoginCom>("LoginUI").btn_googleLogin);
  EXPECT_TRUE(game.PlayUntil([&] { return settings.text_status->GetText() == GetText("Player_Signed_In"); }));
  game.Play(1);
  Tap(*settings.btn_signIn);
  Tap(*Shown<LoginCom>("LoginUI").btn_facebookLogin);
  EXPECT_TRUE(game.PlayUntil([&] { return !settings.btn_signIn->IsVisible(); })) << "both lead here now";
  game.Play(0.5f);
  EXPECT_FALSE(IsOpen("LoginUI"));
}

TEST_F(HomeTest, ARoundIsGivenUpOnlyWhenThePlayerSaysSo) {
  PlayerGameData& round = *PlayerGameData::Instance();
  GoBack();
  Tap(*Home().btn_threeCards);
  Answer(false);
  EXPECT_TRUE(IsOpen("MainUI"));
  EXPECT_EQ(Table(), moved);
  Tap(*Home().btn_dailyChallenge);
  Tap(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_play);
  GoBack();
  GoBack();
  EXPECT_TRUE(IsOpen("MainUI"));
  EXPECT_EQ(Table(), moved);
  Tap(*Home().btn_threeCards);
  Answer(true);
  EXPECT_FALSE(IsOpen("MainUI"));
  EXPECT_EQ(round.gameMode, GameMode::ThirCards);
  EXPECT_EQ(round.GetRoundState(), RoundState::Dealt);
  game.Play(3);
  game.CloseGreetings();

  // Cards that nobody has touched are neither asked about nor dealt again.
  const SaveStepModel dealt = Table();
  GoBack();
  EXPECT_EQ(Home().btn_play->GetText(), GetText("Task_Play"));
  EXPECT_FALSE(Home().btn_threeCards->IsShown()) << "it lies on the table";
  Tap(*Home().btn_play);
  EXPECT_FALSE(IsOpen("MainUI"));
  EXPECT_EQ(Table(), dealt);
  GoBack();
  Tap(*Home().btn_relaxed);
  EXPECT_EQ(round.gameMode, GameMode::Multi);
  EXPECT_NE(Table(), dealt);

  // A challenge can be left for an ordinary round as well.
  Raise(CtrlMsg::DailyChallengeStart);
  ASSERT_EQ(round.gameMode, GameMode::Daily);
  GoBack();
  Tap(*Home().btn_classic);
  EXPECT_EQ(round.gameMode, GameMode::Common);
}

TEST_F(HomeTest, AChallengeTakesTheTableOnlyWhenThePlayerSaysSo) {
  PlayerGameData& round = *PlayerGameData::Instance();
  const auto play = [this] { Tap(*Shown<DailyChallengeComponent>("DailyChallengeUI").btn_play); };
  Raise(UICtrlMsg_Logic::Ctrl_GameModeOpen);
  game.Play(0.5f);
  Tap(*Shown<NewGameComponent>("GameControlUI").btn_dailyChallenge);
  play();
  Answer(false);
  EXPECT_EQ(Table(), moved);
  play();
  Answer(true);
  EXPECT_FALSE(IsOpen("DailyChallengeUI"));
  EXPECT_EQ(round.gameMode, GameMode::Daily);
  EXPECT_EQ(round.GetRoundState(), RoundState::Dealt);

  // Its own round goes on, touched or not.
  game.Play(3);
  game.CloseGreetings();
  EXPECT_TRUE(Shown<PlayInterfaceCom>("GamePlayUI").text_challenge->IsShown());
  const SaveStepModel dealt = Table();
  GoBack();
  Tap(*Home().btn_play);
  GoBack();
  Tap(*Home().btn_dailyChallenge);
  play();
  EXPECT_FALSE(IsOpen("MainUI"));
  EXPECT_EQ(Table(), dealt);
  TurnACard();
  moved = Table();
  GoBack();
  ASSERT_TRUE(IsOpen("MainUI"));
  Tap(*Home().btn_dailyChallenge);
  play();
  EXPECT_FALSE(IsOpen("AffirmUI"));
  EXPECT_FALSE(IsOpen("MainUI"));
  EXPECT_EQ(Table(), moved);

  // The game begins with an ordinary round; the calendar leads back to the challenge.
  PrefsUtil::Save();
  game.Kill();
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  EXPECT_EQ(PlayerGameData::Instance()->gameMode, GameMode::Common);
}

}  // namespace
}  // namespace velomir
