#include <gtest/gtest.h>

#include "app/base/events/activities.h"
#include "app/base/events/check_in.h"
#include "app/base/events/settings.h"
#include "app/base/events/sign_in.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/rewards/check_in/check_in_helper.h"
#include "app/rewards/offline/offline_model.h"
#include "app/rewards/raffle/raffle_model.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/load_tables.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/base/clock.h"
#include "engine/host/desktop_host.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/ws_net_mgr.h"
#include "screens/CS604_checkIn.h"
#include "screens/CS605_congratulation.h"
#include "screens/CS606_sprintActivity.h"
#include "screens/G021_offlineGift.h"
#include "screens/QM302_dailySignIn.h"
#include "support/noon.h"

namespace velomir {
namespace {

int GetSignIn(int day) {
  return RowOf<QMCheckInVO>(day % 7 + 1).rewardBlackList;
}

// The real game with the real server, whose clock goes on by a day at a time.
struct MonthTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};
  int earned = 0;

  MonthTest() { Clock::HoldStill(kNoon * 1000); }
  ~MonthTest() override { Clock::Release(); }

  // The rules come first on some of the starts, and the player closes them.
  template<class Component>
  Component& Await(const char* uiName) {
    const auto isThere = [&] {
      Raise(UICtrlMsg_Logic::Ctrl_RulesClose);
      return IsOpen(uiName);
    };
    if (!game.PlayUntil(isThere)) throw std::runtime_error(uiName);
    return Shown<Component>(uiName);
  }

  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
    PreferencesMgr::Instance()->isPopPrivacy = true;
  }
  void PassMidnight() {
    server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds; });
  }
  void StayOpenOverMidnight() {
    const int days = Find<LoginModel>()->loginData->login_days;
    PassMidnight();
    ASSERT_TRUE(game.PlayUntil([&] { return Find<LoginModel>()->loginData->login_days == days + 1; }));
  }
  void StartOnTheNextDay() {
    game.Kill();
    PassMidnight();
    Start();
  }

  void Claim(UiObject& button, int reward, bool isCutOff, bool isCelebrated = false) {
    Click(button);
    if (isCutOff) {
      game.Play(0.1f);
      WSNetMgr::Instance()->Close();
    }
    if (isCelebrated) Click(*Await<CongratulationComponent>("CommonCongratulationUI").btn_get);
    ASSERT_TRUE(game.PlayUntil([] { return !IsOpen("CommonCongratulationUI"); }));
    earned += reward;
    ExpectBalance();
  }
  void ExpectBalance() {
    EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
    EXPECT_TRUE(game.PlayUntil([&] { return CreditService::Instance()->GetCredit() == earned; }))
        << CreditService::Instance()->GetCredit() << " instead of " << earned;
  }
};

TEST_F(MonthTest, BringsEachDaysRewardOnce) {
  Start();
  for (int day = 0; day < 30; ++day) {
    SCOPED_TRACE(day + 1);
    const bool isNewStart = day > 0 && day % 6 == 0;
    if (day > 0) isNewStart ? StartOnTheNextDay() : StayOpenOverMidnight();
    if (day % 10 == 3) Clock::JumpWallClock(day % 20 == 3 ? 86'400'000 : -200'000'000);
    EXPECT_TRUE(game.PlayUntil([] { return Find<RaffleModel>()->extraInfo.has_value(); }));
    EXPECT_EQ(Find<RaffleModel>()->extraInfo->is_free, 1) << "the raffle has something new each day";
    // It doesn't come by itself on the first day.
    if (day == 0) Raise(CtrlMsg::OpenSignIn);
    Claim(*Await<SignInComponent>("SignInUI").btn_collect, GetSignIn(day), day % 8 == 5);
    if (isNewStart) {
      Click(*Await<OfflineGiftBinding>("OfflineUI").btn_free);
      earned += OfflineModel::GetIncome(8 * 3600);
      ExpectBalance();
    }
    Raise(UICtrlMsg::C_OpenCheckInUI);
    const int reward = CheckInHelper::GetToday()->reward;
    EXPECT_EQ(CheckInHelper::GetToday()->id, day + 1);
    Claim(*Await<CheckInComponent>("CheckInUI").btn_get, reward, day % 8 == 2, true);
    EXPECT_TRUE(CheckInHelper::IsTodayChecked());
    EXPECT_FALSE(CommonDataHelper::Instance()->IsSignInDue());
  }
}

// Taken on a train before midnight, and told to the server on the next morning.
TEST_F(MonthTest, BringsTheNextDaysRewardToo) {
  Start();
  Raise(CtrlMsg::OpenSignIn);
  Await<SignInComponent>("SignInUI");
  Raise(UICtrlMsg::C_OpenCheckInUI);
  Await<CheckInComponent>("CheckInUI");
  WSNetMgr::Instance()->Close();
  Click(*Shown<SignInComponent>("SignInUI").btn_collect);
  Click(*Shown<CheckInComponent>("CheckInUI").btn_get);
  earned = GetSignIn(0) + CheckInHelper::GetToday()->reward;
  game.Play(0.1f);
  PrefsUtil::Save();
  StartOnTheNextDay();
  ExpectBalance();
  EXPECT_TRUE(CommonDataHelper::Instance()->IsSignInDue());
  auto& greeting = *Await<SignInComponent>("SignInUI").btn_collect;
  game.Play(1.1f);
  EXPECT_EQ(greeting.GetText(), GetText("Gift_Claim", WriteNumber(GetSignIn(1))));
  Claim(greeting, GetSignIn(1), false);
  Raise(UICtrlMsg::C_OpenCheckInUI);
  EXPECT_EQ(CheckInHelper::GetToday()->id, 2);
  Claim(*Await<CheckInComponent>("CheckInUI").btn_get, CheckInHelper::GetToday()->reward, false);
}

}  // namespace
}  // namespace velomir
