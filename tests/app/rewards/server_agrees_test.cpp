#include <gtest/gtest.h>

#include "app/base/events/days.h"
#include "app/base/events/props.h"
#include "app/base/events/settings.h"
#include "app/base/events/spin.h"
#include "app/base/events/tasks.h"
#include "app/config/constant_tables.h"
#include "app/game/table/game_play_define.h"
#include "app/game/table/game_play_world.h"
#include "app/rewards/spin/spin_model.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/support/played_game.h"
#include "engine/draw/display.h"
#include "engine/host/desktop_host.h"
#include "engine/ui/list.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

// What the game pays for videos, with the real server: it books all of it.
class ServerAgreesTest : public testing::Test {
 protected:
  ServerAgreesTest() {
    Display::SetSize({720, 1280});
    dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
    game_.Start();
    EXPECT_TRUE(game_.PlayUntilStarted());
    Raise(UICtrlMsg_Logic::Ctrl_RulesClose);
    EXPECT_TRUE(game_.PlayUntil([] { return GamePlayWorld::Get() && GamePlayWorld::Get()->IsIdle(); }));
    game_.CloseGreetings();
  }
  static int Credit() { return CreditService::Instance()->GetCredit(); }
  static UiObject& Part(const char* screen, const char* part) {
    return *UIMgr::Instance()->GetDynamicUI(screen)->baseUI->FindPart(part);
  }
  bool PlayUntilOpen(const char* screen) {
    return game_.PlayUntil([=] { return UIMgr::Instance()->IsExistUI(screen); });
  }
  void Click(const char* screen, const char* part) {
    ASSERT_TRUE(PlayUntilOpen(screen)) << screen;
    UiObject& button = Part(screen, part);
    button.onClick(button);
    game_.Play(0.3f);
  }
  // The balance as the server has it.
  int Settle() {
    EXPECT_TRUE(game_.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
    return Credit();
  }

  PlayedServer server_;
  PlayedGame game_{server_.Url()};
};

TEST_F(ServerAgreesTest, WithOffersSpinsAndTasks) {
  for (const auto type : {DiamondRewardType::lihe, DiamondRewardType::combo, DiamondRewardType::card}) {
    const int before = Credit();
    Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, type);
    Click("DiamondRewardUI", "btn_free");
    ASSERT_TRUE(game_.PlayUntil([=] { return Credit() > before; }));
    const int after = Credit();
    EXPECT_EQ(Settle(), after);
    Click("CongratulateUI", "btn_claim");
    ASSERT_TRUE(game_.PlayUntil([] { return !UIMgr::Instance()->IsExistUI("CongratulateUI"); }));
  }
  for (int spin = 0; spin < 5; ++spin) {
    Raise(UICtrlMsg_Logic::Ctrl_SpinOpen);
    Click("SpinUI", "btn_free");
    ASSERT_TRUE(PlayUntilOpen("SpinExtraUI"));
    if (SpinModel::GetExtra()) Click("SpinExtraUI", "btn_watchAD");
    game_.Play(1);
    if (Find<SpinModel>()->HasPrize()) Click("SpinExtraUI", "btn_close");
    const int after = Credit();
    EXPECT_EQ(Settle(), after);
    // Diamonds fly; time and wands are congratulated.
    if (UIMgr::Instance()->IsExistUI("CongratulateUI")) Click("CongratulateUI", "btn_claim");
  }
  // Those five spins were a task.
  Raise(UICtrlMsg_Logic::Ctrl_SpinClose);
  Raise(UICtrlMsg::C_OpenTaskAchievementUI);
  const int before = Credit();
  UiObject& claim = *dynamic_cast<UiList&>(Part("TaskAchievenmentUI", "list_taskTreeList"))
                         .GetRow(0)
                         ->FindPart("btn_claim");
  claim.onClick(claim);
  ASSERT_TRUE(game_.PlayUntil([=] { return Credit() > before; }));
  const int after = Credit();
  EXPECT_EQ(Settle(), after);
}

// The last spin before the pause is won five minutes before midnight, and collected on the next day.
TEST_F(ServerAgreesTest, ThatSpinsGoOnAfterMidnight) {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const auto pass = [&](std::int64_t seconds) {
    server_.Do([=](server::Game& game) { game.clock.shift += seconds; });
  };
  pass(server::kDaySeconds * 3 / 2 - 300);
  ASSERT_TRUE(game_.PlayUntil([&] { return prefs.gamesTotalDays == 2; }));
  prefs.spinCount = CommonVOStatic::Get().spinCountLimit - 1;
  Raise(UICtrlMsg_Logic::Ctrl_SpinOpen);
  Click("SpinUI", "btn_free");
  ASSERT_TRUE(PlayUntilOpen("SpinExtraUI"));
  pass(600);
  ASSERT_TRUE(game_.PlayUntil([&] { return prefs.gamesTotalDays == 3; }));
  Click("SpinExtraUI", "btn_close");
  const int after = Credit();
  EXPECT_EQ(Settle(), after);
  EXPECT_GT(prefs.spinColdStamp, 0);
  pass(CommonVOStatic::Get().spinCountTimeCool - 600);
  EXPECT_TRUE(game_.PlayUntil([&] { return prefs.spinColdStamp == 0; }));
  EXPECT_EQ(prefs.spinCount, 0) << "a whole cycle";
}

// The server tells it with the heartbeat.
TEST_F(ServerAgreesTest, ThatANewDayBeginsWhileTheTasksAreOpen) {
  PreferencesMgr::Instance()->daily["Win_N_Times_in_Common_Mode"] = 6;
  Raise(UICtrlMsg::C_OpenTaskAchievementUI);
  server_.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds; });
  EXPECT_TRUE(game_.PlayUntil([] { return PreferencesMgr::Instance()->daily.empty(); }));
  EXPECT_TRUE(PlayUntilOpen("TaskAchievenmentUI"));
}

}  // namespace
}  // namespace velomir
