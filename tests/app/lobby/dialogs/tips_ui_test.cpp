#include "app/lobby/dialogs/tips_ui.h"

#include "app/lobby/dialogs/affirm_ui.h"
#include "app/support/screen_test.h"
#include "framework/core/app.h"

namespace velomir {
namespace {

struct TipsTest : ScreenTest {
  TipsTest() {
    Add<TipsUICtrl>();
    Add<AffirmUICtrl>();
  }
  static std::string Shown() {
    return IsOpen("TipsUI") ? velomir::Shown<TipsComponent>("TipsUI").text->GetText() : "";
  }
  // What is said until all is quiet.
  std::vector<std::string> Listen() {
    std::vector<std::string> said;
    for (; !Shown().empty(); Pass(0.1f)) {
      if (said.empty() || said.back() != Shown()) said.push_back(Shown());
    }
    return said;
  }
};

TEST_F(TipsTest, WaitForEachOtherAndSayNothingTwice) {
  for (const char* text : {"It is kept.", "It is kept.", "It was refused.", "It is kept.", "Saved"}) {
    App::ShowTipsUI(text);
  }
  EXPECT_EQ(Listen(), (std::vector<std::string>{"It is kept.", "Saved", "It was refused."}));
  App::ShowTipsUI("Saved");
  EXPECT_EQ(Shown(), "Saved") << "again, later";
}

TEST_F(TipsTest, GoWhenTheyAreOverAndStayUntilTheyCouldBeRead) {
  App::ShowTipsUI("It goes through as soon as there is a connection.");
  App::ShowTipsUI("A long sentence that says why the server has refused this order, and what came back.");
  Raise(UICtrlMsg::C_CloseTipsUI, "It goes through as soon as there is a connection.");
  Pass(5);
  EXPECT_NE(Shown(), "");
  App::ShowAffirmUI({.contentInfo = "Another question?"});
  Pass(60);
  EXPECT_NE(Shown(), "") << "the question lies over it";
  Click(*velomir::Shown<AffirmCom>("AffirmUI").btn_cancel);
  Pass(5);
  EXPECT_EQ(Shown(), "");
}

TEST_F(TipsTest, ComeOnceNoQuestionLiesOverThem) {
  App::ShowTipsUI("Saved");
  Pass(1);
  Raise(UICtrlMsg::C_CloseTipsUI, "Saved");
  App::ShowAffirmUI({.contentInfo = "A question?"});
  App::ShowTipsUI("Your order is on its way");
  const UiObject& tip = *velomir::Shown<TipsComponent>("TipsUI").FindPart("tip");
  Pass(5);
  EXPECT_EQ(tip.GetAlpha(), 0);
  Click(*velomir::Shown<AffirmCom>("AffirmUI").btn_cancel);
  Pass(1);
  EXPECT_EQ(tip.GetAlpha(), 1);
}

}  // namespace
}  // namespace velomir
