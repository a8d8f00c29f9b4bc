#include "app/lobby/dialogs/loading_ui.h"

#include "app/base/events/login.h"
#include "app/session/login/login_ctrl.h"
#include "app/session/login/reconnect_ui.h"
#include "app/support/screen_test.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

struct LoadingUITest : ScreenTest {
  int reconnects = 0;

  LoadingUITest() {
    Add<LoadingUICtrl>();
    UICtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(UICtrlMsg::C_OpenReconnectUI),
                                              {this, &LoadingUITest::OnReconnect});
  }
  void OnReconnect() { ++reconnects; }
  LoadingCom& Com() { return Shown<LoadingCom>("LoadingUI"); }
};

TEST_F(LoadingUITest, SaysWhatTheGameIsWaitingFor) {
  App::SetLoadingUI("Nobody sees this", 40);
  App::DisplayLoadingUI();
  App::DisplayLoadingUI();
  EXPECT_EQ(Com().text_info->GetText(), "");
  App::SetLoadingUI("Dealing", 40);
  App::SetLoadingUIProgress(60);
  EXPECT_EQ(Com().text_percent->GetText(), "0%") << "it goes along with the bar";
  Pass(0.5f);
  EXPECT_EQ(Com().text_info->GetText(), "Dealing");
  EXPECT_EQ(Com().text_percent->GetText(), "60%");
  EXPECT_EQ(Com().pb_loading->GetValue(), 60);
  App::HideLoadingUI();
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("LoadingUI"));
}

TEST_F(LoadingUITest, AsksForAnotherConnectionWhenSettingsLeadToNoLogin) {
  Raise(AppMsg::Http_RequestConfiging);
  Pass(4);
  Raise(CtrlMsg::Login_Succeed);
  Pass(2);
  EXPECT_EQ(reconnects, 0);

  Raise(AppMsg::Http_RequestConfiging);
  Pass(4);
  Raise(AppMsg::Http_RequestConfiging);
  Pass(4.9f);
  EXPECT_EQ(reconnects, 0);
  Pass(10);
  EXPECT_EQ(reconnects, 1);
}

TEST_F(LoadingUITest, TellsThatThereAreNoTablesAndOffersHelp) {
  ModuleMgr::Instance()->Add<LoginCtrl>();
  Add<ReconnectUICtrl>();
  App::DisplayLoadingUI();
  Raise(AppMsg::System_ConfigInitError);
  Pass(20);
  RetryBinding& help = Shown<RetryBinding>("ReconnectUI");
  EXPECT_EQ(help.pan_title->GetText(), "The game can't start");
  EXPECT_EQ(help.cont_next->GetPage(), RetryBinding::Next::none) << "no other connection would help";
  EXPECT_TRUE(help.com_btnStatus->btn_help->IsShown());
  EXPECT_TRUE(UIMgr::Instance()->IsExistUI("LoadingUI"));
}

}  // namespace
}  // namespace velomir
