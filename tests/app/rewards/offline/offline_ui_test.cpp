#include "app/rewards/offline/offline_ui.h"

#include "app/ads/purchases/subscribe_success_ui.h"
#include "app/base/events/offline.h"
#include "app/base/events/purchases.h"
#include "app/base/events/start.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/protocol/balance.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

constexpr int kHour = 3600;

struct OfflineTest : ScreenTest {
  int handedBack = 0;

  OfflineTest() {
    Clock::HoldStill();
    Add<OfflineModel>();
    Add<OfflineUICtrl>();
    prefs.offline_timestamp = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
    CtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(CtrlMsg::NextGameStartProcess),
                                            {this, &OfflineTest::OnHandedBack});
  }
  ~OfflineTest() override { Clock::Release(); }
  void OnHandedBack() { ++handedBack; }

  void StayAway(int seconds) {
    Raise(AppMsg::App_Focus_False);
    Clock::Advance(seconds);
    Raise(MainThreadMsg::App_Focus_True);
    Pass(0.1f);
    Raise(UICtrlMsg_Logic::Ctrl_OfflineUI_Open);
  }
  OfflineGiftBinding& Offer() { return Shown<OfflineGiftBinding>("OfflineUI"); }
  std::string GetOffered() { return IsOpen("OfflineUI") ? Offer().frame->amount->GetText() : "nothing"; }
  static int GetCredit() { return CreditService::Instance()->GetCredit(); }
};

TEST_F(OfflineTest, CountsTheTimeAwayUpToEightHours) {
  for (const auto& [seconds, counted] :
       {std::pair{300, 0}, {301, 301}, {kHour, kHour}, {3 * kHour, 3 * kHour}, {30 * kHour, 8 * kHour}}) {
    prefs.promises.clear();
    prefs.offline_timestamp = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp()) - seconds;
    Raise(CtrlMsg::Game_StartBefore);
    Raise(CtrlMsg::OpenOffline);
    EXPECT_EQ(GetOffered(), counted ? WriteNumber(OfflineModel::GetIncome(counted)) : "nothing") << seconds;
    UIMgr::Instance()->CloseAllUI();
    Pass(1);
  }
  const int income = OfflineModel::GetIncome(8 * kHour);
  Find<InfoModel>()->GetBasic().IAP_items = {
      {.id = "vip", .expire_time = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp()) + 9 * kHour}};
  StayAway(8 * kHour);
  const int more = std::stoi(GetOffered());
  EXPECT_NEAR(more, 1.2 * income, 1) << "subscribers have more";
  Find<InfoModel>()->GetBasic().IAP_items.clear();
  phone.Play("video=watched");
  Click(*Offer().btn_free);
  Pass(1);
  EXPECT_EQ(GetCredit(), more) << "what was offered, though the subscription has ended";
}

TEST_F(OfflineTest, PaysOnceAndOnlyForAVideoThatWasWatched) {
  StayAway(kHour);
  phone.Play("video=closed");
  Click(*Offer().btn_free);
  Pass(1);
  EXPECT_EQ(GetOffered(), WriteNumber(OfflineModel::GetIncome(kHour)));
  EXPECT_EQ(GetCredit(), 0);
  phone.Play("video=watched");
  Click(*Offer().btn_free);
  Pass(1);
  EXPECT_EQ(GetCredit(), OfflineModel::GetIncome(kHour));
  Receive<S2C_update_credit>(R"({"credit":36})");
  EXPECT_EQ(handedBack, 1);
  Raise(UICtrlMsg_Logic::Ctrl_OfflineUI_Open);
  EXPECT_EQ(GetOffered(), "nothing");
  StayAway(200);
  EXPECT_EQ(GetOffered(), "nothing");
}

TEST_F(OfflineTest, KeepsWhatThePlayerHasNotCollected) {
  StayAway(kHour);
  Click(*Offer().btn_close);
  EXPECT_EQ(handedBack, 1);
  Pass(1);
  EXPECT_FALSE(Doors::IsOpen(CtrlMsg::OpenOffline)) << "a new day's greetings don't bring it again";
  Clock::Advance(2 * kHour);  // in the game, which earns nothing
  StayAway(60);
  EXPECT_EQ(GetOffered(), "nothing") << "nobody is asked again after a glance at another app";
  Raise(AppMsg::App_Quit);
  Add<OfflineModel>();  // as after a new start
  Raise(CtrlMsg::Game_StartBefore);
  EXPECT_FALSE(Doors::IsOpen(CtrlMsg::OpenOffline));
  StayAway(kHour - 60);
  EXPECT_EQ(GetOffered(), WriteNumber(OfflineModel::GetIncome(2 * kHour))) << "two hours";
}

TEST_F(OfflineTest, ComesOnceNothingLiesOverIt) {
  Add<AffirmUICtrl>();
  App::ShowAffirmUI({.contentInfo = "A question?"});
  StayAway(kHour);
  EXPECT_EQ(GetOffered(), "nothing");
  Click(*Shown<AffirmCom>("AffirmUI").btn_cancel);
  Pass(1);
  EXPECT_NE(GetOffered(), "nothing");

  App::ShowAffirmUI({.contentInfo = "Another one?"});
  StayAway(kHour);
  Click(*Shown<AffirmCom>("AffirmUI").btn_cancel);
  Pass(1);
  Click(*Offer().btn_close);
  Pass(1);
  EXPECT_EQ(GetOffered(), "nothing") << "the player has just closed it";
}

TEST_F(OfflineTest, WaitsForAGreetingThatHasComeFirst) {
  Add<AffirmUICtrl>();
  Add<SubscribeSuccessUICtrl>();
  App::ShowAffirmUI({.contentInfo = "A question?"});
  StayAway(kHour);
  Click(*Shown<AffirmCom>("AffirmUI").btn_cancel);
  Raise(UICtrlMsg_Logic::SubscribeSuccessUI_Open);
  Pass(1);
  EXPECT_EQ(GetOffered(), "nothing");
  Raise(UICtrlMsg_Logic::SubscribeSuccessUI_Close);
  Pass(1);
  EXPECT_NE(GetOffered(), "nothing");
}

TEST_F(OfflineTest, ACrashMakesNoTimeAwayOfPlay) {
  Raise(CtrlMsg::Game_StartBefore);
  for (int minute = 0; minute < 10; ++minute) {
    Clock::Advance(60);
    Pass(60.1f);
  }
  Add<OfflineModel>();  // as after a new start
  Raise(CtrlMsg::Game_StartBefore);
  EXPECT_FALSE(Doors::IsOpen(CtrlMsg::OpenOffline));
}

}  // namespace
}  // namespace velomir
