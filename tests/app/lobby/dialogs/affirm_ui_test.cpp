#include "app/lobby/dialogs/affirm_ui.h"

#include "app/support/screen_test.h"
#include "engine/input/pointer_system.h"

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
  const auto dialog = []() -> AffirmCom& { return Shown<AffirmCom>("AffirmUI"); };
  EXPECT_EQ(dialog().text_content->GetText(), "First?");
  Raise(AppMsg::KeyCode_Escape);
  EXPECT_EQ(dialog().text_content->GetText(), "Second?");
  EXPECT_EQ(dialog().btn_affirm->GetText(), "Load");
  Click(*dialog().btn_affirm);
  Pass(1);
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("AffirmUI"));
  EXPECT_EQ(answers, "no yes ");
}

// Whoever taps a button that asks twice hasn't answered, wherever that button is.
TEST_F(AffirmTest, TakesNoSecondTapForAnAnswer) {
  Add<AffirmUICtrl>();
  const auto tap = [this](Vec2 place) {
    PointerSystem::Get().Press(0, place);
    PointerSystem::Get().Release(0, place);
    Pass(0.15f);
  };
  for (int y = 600; y < 900; y += 20) {
    tap({500, static_cast<float>(y)});
    App::ShowAffirmUI({"Buy it?", "", "", {this, &AffirmTest::OnYes}, {}});
    tap({500, static_cast<float>(y)});
    Pass(0.5f);
    tap({500, static_cast<float>(y)});
    EXPECT_EQ(answers, "") << y;
    const UiObject& yes = *Shown<AffirmCom>("AffirmUI").btn_affirm;
    tap(yes.ToDisplay(yes.GetSize() * 0.5f));
    EXPECT_EQ(answers, "") << "it still hides what comes of it";
    Pass(0.5f);
    EXPECT_EQ(std::exchange(answers, ""), "yes ") << y;
  }
}

}  // namespace
}  // namespace velomir
