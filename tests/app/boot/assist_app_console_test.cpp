#include "app/boot/assist_app_console.h"

#include "app/boot/project_application.h"
#include "app/support/screen_test.h"
#include "engine/input/pointer_system.h"
#include "framework/core/app_const.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

TEST_F(ScreenTest, TheConsoleListsWhatWentWrong) {
  AppConst::Get().IsDebugVersion = true;
  AssistDebugMgr::Instance()->Init();
  Add<AssistAppConsoleCtrl>().OpenUI({});
  auto& console = Shown<ConsoleCom>("AssistAppConsole");
  EXPECT_EQ(console.cont_worst->GetPage(), ConsoleCom::Worst::well);
  ExpectError("on purpose");
  LogUtil::LogError("on purpose");
  LogUtil::Log("all is well");
  for (int i = 0; i < 250; ++i) LogUtil::LogWarning("warning {}", i);
  Pass(1.1f);
  // The error isn't forgotten for the warnings after it.
  EXPECT_EQ(console.cont_worst->GetPage(), ConsoleCom::Worst::failed);
  EXPECT_EQ(console.text_warnings->GetText(), "Warning [250]");
  EXPECT_EQ(console.text_errors->GetText(), "Error [1]");
  console.list_log->onRowClick(199);
  EXPECT_EQ(console.text_detail->GetText(), "warning 249");

  console.btn_warnings->SetChecked(false);
  console.btn_warnings->onChange(*console.btn_warnings);
  ASSERT_EQ(console.list_log->GetCount(), 1);
  console.list_log->onRowClick(0);
  EXPECT_NE(console.text_detail->GetText().find("on purpose"), std::string::npos);
  Click(*console.btn_clear);
  EXPECT_EQ(console.cont_worst->GetPage(), ConsoleCom::Worst::well);

  console.cont_debug->Select(ConsoleCom::Debug::memory);
  Click(*console.btn_collect);
  EXPECT_NE(console.text_facts->GetText().find("已占用内存："), std::string::npos);
  console.cont_debug->Select(ConsoleCom::Debug::quality);
  Click(*console.btn_lower);
  EXPECT_FALSE(ProjectApplication::Instance()->IsHDMode());
  EXPECT_NE(console.text_facts->GetText().find("[最低]"), std::string::npos);
}

TEST_F(ScreenTest, TheConsoleOpensByItselfWhenItIsSwitchedOn) {
  AppConst::Get().IsDebugVersion = false;
  AppConst::Get().IsEnableAssistAppConsole = true;
  Add<AssistAppConsoleCtrl>();
  AssistDebugMgr::Instance()->StartUp();
  auto& console = Shown<ConsoleCom>("AssistAppConsole");
  Click(*console.btn_fps);
  EXPECT_TRUE(console.btn_clear->IsShown());
  EXPECT_FALSE(console.btn_screens->IsShown()) << "in a release";

  console.cont_debug->Select(ConsoleCom::Debug::system);
  Click(*console.btn_close);
  PointerSystem& pointers = PointerSystem::Get();
  const Vec2 start = console.btn_fps->ToDisplay({20, 20}), end = start + Vec2{60, 60};
  pointers.Press(0, start);
  pointers.Move(0, end);
  pointers.Release(0, end);
  EXPECT_EQ(console.cont_debug->GetPageName(), "fps") << "it was dragged";
  pointers.Press(0, end);
  pointers.Release(0, end);
  EXPECT_EQ(console.cont_debug->GetPageName(), "system");
}

}  // namespace
}  // namespace velomir
