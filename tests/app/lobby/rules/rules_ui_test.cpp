#include "app/lobby/rules/rules_ui.h"

#include "app/base/events/settings.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

using RulesTest = ScreenTest;

TEST_F(RulesTest, LeadsOnFromPageToPageAndCloses) {
  Add<RulesUICtrl>();
  Raise(UICtrlMsg_Logic::Ctrl_RulesOpen);
  auto& rules = Shown<RulesComponent>("RulesUI");
  for (const int page : {1, 2, 3, 4, 5, 6, 7}) {
    page == 2 ? rules.list_howToPlay->onRowClick(1) : Click(*rules.btn_next);
    Pass(0.5f);
    EXPECT_EQ(rules.com_buttomStatus->cont_rule->GetPage(), page);
  }
  EXPECT_FALSE(rules.btn_next->IsShown());
  Click(*rules.btn_ok);
  EXPECT_FALSE(IsOpen("RulesUI"));
}

}  // namespace
}  // namespace velomir
