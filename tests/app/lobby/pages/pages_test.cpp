#include "app/base/events/pages.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/support/screen_test.h"
#include "screens/CS602_rateUs.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

struct TestPage : BaseDialog<FeedBackBinding> {
  static constexpr const char* kPath = "Prefab/Test/TestPage";
};

struct PagesTest : ScreenTest {
  PagesTest() { pages.Register<TestPage>(); }
  void OnClose() { ++closed; }
  Ref<BasePage> Open() { return pages.OpenPage(TestPage::kPath, {this, &PagesTest::OnClose}); }

  QmUIToolCtrl& pages = Add<QmUIToolCtrl>();
  int closed = 0;
};

TEST_F(PagesTest, GoHoweverTheyAreClosed) {
  const Ref<BasePage> first = Open(), second = Open();
  Pass(0.5f);
  EXPECT_EQ(UIMgr::Instance()->GetFrontDialog(), second.Get());
  Raise(AppMsg::KeyCode_Escape);
  Pass(0.5f);
  EXPECT_FALSE(second);
  EXPECT_EQ(closed, 1);
  Open();
  Raise(UICtrlMsg::UpdateUI_CloseAllQmPage);
  Pass(0.1f);
  EXPECT_FALSE(first);
  EXPECT_EQ(closed, 3);
  EXPECT_EQ(UIMgr::Instance()->GetFrontDialog(), nullptr);
}

TEST_F(PagesTest, SayWhenThereIsNone) {
  ExpectError("prefab load fail Prefab/Nothing");
  EXPECT_FALSE(pages.OpenPage("Prefab/Nothing"));
}

}  // namespace
}  // namespace velomir
