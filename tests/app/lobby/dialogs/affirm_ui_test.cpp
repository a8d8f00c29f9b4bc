#include "app/lobby/dialogs/affirm_ui.h"

#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct AffirmTest : ScreenTest {
  void OnYes() { answers += "yes "; }
  void OnNo() { answers += "no "; }
  std::string answers;
};

TEST_F(AffirmTest, AsksOneQuestionAfterTheOther) {
  Add<AffirmUICtrl>();
  const Callback<> yes{this, &AffirmTest::OnYes}, no{this, &AffirmTest::OnNo};
  App::ShowAffirmUI({"First?", "", "", yes, no});
  App::ShowAffirmUI({"Second?", "Load", "Later", yes, no});
  const auto dialog = [this]() -> AffirmCom& { return Shown<AffirmCom>("AffirmUI"); };
  EXPECT_EQ(dialog().text_content->GetText(), "First?");
  Raise(AppMsg::KeyCode_Escape);
  EXPECT_EQ(dialog().text_content->GetText(), "Second?");
  EXPECT_EQ(dialog().btn_affirm->GetText(), "Load");
  Click(*dialog().btn_affirm);
  Pass(1);
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("AffirmUI"));
  EXPECT_EQ(answers, "no yes ");
}

}  // namespace
}  // namespace velomir
