#include "app/session/login/reconnect_ui.h"

#include "app/base/events/login.h"
#include "app/session/login/login_ctrl.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "framework/core/module_mgr.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

struct ReconnectTest : ScreenTest {
  ReconnectTest() {
    ModuleMgr::Instance()->Add<LoginCtrl>();
    Add<ReconnectUICtrl>();
  }
  static bool IsShown() { return UIMgr::Instance()->IsExistUI("ReconnectUI"); }
  RetryBinding& Screen() { return Shown<RetryBinding>("ReconnectUI"); }
  static WSNetState& State() { return WSNetMgr::Instance()->state; }
};

TEST_F(ReconnectTest, TellsThePlayerWhatIsGoingOn) {
  struct Case {
    WSNetState state;
    const char *title, *reason;
  };
  Raise(UICtrlMsg::C_OpenReconnectUI);
  for (const auto& [state, title, reason] : std::initializer_list<Case>{
           {WSNetState::Exception, "No connection", "can't be reached"},
           {WSNetState::Closed, "No connection", "can't be reached"},
           {WSNetState::LoginFailed_MustDelay, "Please wait", "Many players"},
           {WSNetState::PreferencesParseError, "The game can't start", "can't be read"},
           {WSNetState::ConfigParseError, "The game can't start", "can't be read"}}) {
    State() = state;
    Pass(0.05f);
    EXPECT_EQ(Screen().pan_title->GetText(), title);
    EXPECT_NE(Screen().text_status->GetText().find(reason), std::string::npos) << reason;
  }
  State() = WSNetState::Closed;
  phone.Play("network=off");
  Pass(0.05f);
  EXPECT_NE(Screen().text_status->GetText().find("no internet"), std::string::npos) << "before the next try";
  phone.Play("network=on");
  State() = WSNetState::MustUpdate;  // there is a screen of its own for that
  Pass(0.05f);
  EXPECT_FALSE(IsShown());
}

TEST_F(ReconnectTest, CountsDownWhatTheServerAsksFor) {
  const auto reported = std::make_shared<std::string>();
  phone.countEvent = [reported](const std::string& event) { *reported += event; };
  State() = WSNetState::LoginFailed_MustDelay;
  Raise(CtrlMsg::Login_ReloginWaitDelay, 70);
  Pass(9);
  EXPECT_EQ(*reported, "network_error LoginFailed_MustDelay,True") << "once, after eight seconds";
  EXPECT_EQ(Screen().text_next->GetText(), "Please wait 61s...");
  EXPECT_FALSE(Screen().com_btnStatus->btn_retry->IsEnabled());
  EXPECT_TRUE(Screen().com_btnStatus->btn_help->IsShown());
  Raise(CtrlMsg::Login_ReloginSucceed, 2);
  EXPECT_FALSE(IsShown());
}

// In which the game and its timers rest.
TEST_F(ReconnectTest, CountsTheTimeInAnotherApp) {
  int triesAgain = 0;
  CtrlDispatcher::Instance()->AddListener(CtrlMsg::Login_ReloginWaitDelayEnd.number,
                                          {this, [&] { ++triesAgain; }});
  Clock::HoldStill();
  ExpectError("RELOGIN MUST DELAY");
  State() = WSNetState::Logining;
  Receive<S2C_reg_login>(R"({"must_delay": 60})", "RELOGIN MUST DELAY");
  Pass(1);
  Clock::Advance(58);
  Raise(MainThreadMsg::App_Pause_False);
  Pass(1);
  EXPECT_EQ(triesAgain, 0);
  Pass(1.1f);
  EXPECT_EQ(triesAgain, 1);
  Clock::Release();
}

TEST_F(ReconnectTest, OpensWhenAConnectionTakesTooLong) {
  Raise(AppMsg::WebSocketServer_ConnectStart);
  Pass(6);
  Raise(AppMsg::WebSocketServer_ConnectSucceed);  // what follows may take longer
  Pass(2);
  EXPECT_FALSE(IsShown());
  Raise(AppMsg::WebSocketServer_ConnectStart);
  Pass(4);
  Raise(AppMsg::WebSocketServer_ConnectStart);  // another try of the same login
  EXPECT_FALSE(IsShown());
  Pass(3.1f);
  EXPECT_TRUE(IsShown());
}

}  // namespace
}  // namespace velomir
