#include "app/lobby/rules/rules_ui.h"

#include "app/base/events/settings.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

using RulesTest = ScreenTest;

TEST_F(RulesTest, ATapLeafsOnAndBackToTheFirstPage) {
  Add<RulesUICtrl>();
  Raise(UICtrlMsg_Logic::Ctrl_RulesOpen);
  auto& rules = Shown<RulesCom>("RulesUI");
  for (const int page : {1, 2, 3, 0}) {
    rules.list_howToPlay->onRowClick(rules.cont_rule->GetPage());
    Pass(0.5f);
    EXPECT_EQ(rules.com_buttomStatus->cont_rule->GetPage(), page);
  }
}

}  // namespace
}  // namespace velomir
