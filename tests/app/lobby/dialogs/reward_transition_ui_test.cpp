#include "app/lobby/dialogs/reward_transition_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/support/screen_test.h"
#include "engine/ui/button.h"
#include "engine/ui/parts.h"
#include "screens/CS602_rateUs.h"
#include "support/expect_error.h"
#include "support/layers.h"

namespace velomir {
namespace {

struct FlightTest : ScreenTest {
  FlightTest() : ctrl(Add<RewardTransitionUICtrl>()) {
    text = &UIMgr::Instance()->GetLayer(UILayerType::Top).Add(Owned<UiText>(new UiText));
    text->SetText("$0");
    Raise(CtrlMsg::SetRewardConst, RewardAnchors{.secondPoint = {20, 20}, .secondText = text});
  }
  void Fly(double from, double to, RewardAniType type = RewardAniType::diamond) {
    Raise(UICtrlMsg::C_OpenRewardTrasitionUI,
          RewardAniData{type, from, to, {}, {}, {}, "", {this, &FlightTest::OnDone}});
  }
  void OnDone() { ++done; }

  RewardTransitionUICtrl& ctrl;
  Ref<UiText> text;
  int done = 0;
};

TEST_F(FlightTest, CountsTheBalanceUp) {
  Fly(1200, 1250);
  EXPECT_EQ(text->GetText(), "$1,200");
  Pass(3);
  EXPECT_EQ(text->GetText(), "$1,250");
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(ctrl.IsFlying());
}

TEST_F(FlightTest, GoesToTheBalanceOfThePageInFront) {
  const Ref<UiText> onPage = &UIMgr::Instance()->GetLayer(UILayerType::Top).Add(Owned<UiText>(new UiText));
  Raise(CtrlMsg::SetRewardConst, RewardAnchors{.secondText = onPage});
  Raise(CtrlMsg::SetRewardConst, RewardAnchors{.secondPoint = {20, 20}, .secondText = text});  // told again
  Fly(0, 1'250'000);
  Pass(3);
  EXPECT_EQ(text->GetText(), "$0");
  EXPECT_EQ(onPage->GetText(), "1,250,000");
  onPage->Dispose();
  Fly(0, 5);
  Pass(3);
  EXPECT_EQ(text->GetText(), "$5");
}

// A dialog over the page darkens it.
TEST_F(FlightTest, LiftsTheBalanceOfAPageMeanwhile) {
  UiComponent& page = UIMgr::Instance()->GetLayer(UILayerType::Top);
  UiButton& pill = page.Add(Owned<UiButton>(new UiButton));
  const Ref<UiText> label = &pill.Add(Owned<UiText>(new UiText));
  Raise(CtrlMsg::SetRewardConst, RewardAnchors{.secondText = label});
  Fly(0, 5);
  Fly(5, 9);
  EXPECT_EQ(pill.GetParent(), &UIMgr::Instance()->GetLayer(UILayerType::Animation));
  Pass(3);
  EXPECT_EQ(pill.GetParent(), &page);
}

TEST_F(FlightTest, LightsTheBalanceSoftlyAboveADialog) {
  struct Over : Dialog<FeedBackBinding> {};
  UiComponent& page = UIMgr::Instance()->GetLayer(UILayerType::Top);
  UiButton& pill = page.Add(Owned<UiButton>(new UiButton));
  const Ref<UiText> label = &pill.Add(Owned<UiText>(new UiText));
  Raise(CtrlMsg::SetRewardConst, RewardAnchors{.secondText = label});
  Owned<Over> over, wait;
  for (Owned<Over>* dialog : {&over, &wait}) Make<Over>([&](Owned<Over> made) { *dialog = std::move(made); });
  wait->uiInfo.uiMaskCustomColor.a = 0;  // it can't be seen yet
  over->Open();
  Pass(1);
  for (const bool makesRoom : {false, true}) {  // for the dialog that pays, until that has gone
    over->baseUI->SetVisible(!makesRoom);
    Fly(0, 5);
    float light = GetLight(), brightest = 0;
    for (int i = 0; i < 60; ++i) {
      Pass(0.05f);
      if (!ctrl.IsFlying()) over->baseUI->SetVisible(true);
      if (!ctrl.IsFlying() && !wait->IsOpen()) wait->Open();
      const float now = pill.GetLight() * (pill.GetParent() == &page ? GetLight() : 1);
      EXPECT_NEAR(now, light, 0.4f) << i;
      brightest = std::max(brightest, light = now);
    }
    EXPECT_EQ(brightest, 1);
    EXPECT_EQ(pill.GetParent(), &page);
    EXPECT_LT(light, 0.3f);
    wait->CloseAtOnce();
  }
}

// Such as the one that the next greeting opens.
TEST_F(FlightTest, LeavesNoBalanceAboveANewPage) {
  struct Page : Screen<FeedBackBinding> {
    void SetUIInfo(UIInfo& info) override {
      Screen::SetUIInfo(info);
      info.isNeedUIMask = info.isNeedUIAnimation = false;
    }
  };
  UiComponent& beneath = UIMgr::Instance()->GetLayer(UILayerType::Top);
  UiButton& pill = beneath.Add(Owned<UiButton>(new UiButton));
  Raise(CtrlMsg::SetRewardConst,
        RewardAnchors{.secondText = Ref<UiText>(&pill.Add(Owned<UiText>(new UiText)))});
  Owned<Page> page;
  Make<Page>([&](Owned<Page> made) { page = std::move(made); });
  const auto open = [&] { page->Open(); };
  Raise(UICtrlMsg::C_OpenRewardTrasitionUI,
        RewardAniData{RewardAniType::diamond, 0, 5, {}, {}, {}, "", Callback<>::Detached(open)});
  for (int i = 0; i < 60 && !page->IsOpen(); ++i) Pass(0.05f);
  EXPECT_TRUE(page->IsOpen());
  EXPECT_EQ(pill.GetParent(), &beneath);
}

// Whatever becomes of the picture: what follows a grant follows it once.
TEST_F(FlightTest, FinishesOnceHoweverItEnds) {
  Fly(0, 5, RewardAniType::coin);  // nobody shows coins
  Pass(3);
  EXPECT_EQ(done, 1);

  Fly(0, 5);
  Fly(5, 9);  // takes the text over
  Pass(0.5f);
  EXPECT_EQ(done, 1);
  Pass(3);
  EXPECT_EQ(done, 3);
  EXPECT_EQ(text->GetText(), "$9");

  Fly(9, 10);
  Pass(0.2f);
  Raise(UICtrlMsg::C_CloseRewardTrasitionUI);
  EXPECT_EQ(done, 3) << "it names no flight";
  Raise(UICtrlMsg::C_CloseRewardTrasitionUI, Ref<RewardTransitionUI>(dynamic_cast<RewardTransitionUI*>(
                                                 UIMgr::Instance()->GetDynamicUI("RewardTransitionUI"))));
  EXPECT_EQ(done, 4);

  Fly(9, 10);
  text->Dispose();
  Pass(3);
  EXPECT_EQ(done, 5);
}

TEST_F(FlightTest, RefusesWhatIsNoRequest) {
  ExpectError("RewardAniData");
  Raise(UICtrlMsg::C_OpenRewardTrasitionUI, 5);
  EXPECT_FALSE(ctrl.IsFlying());
}

}  // namespace
}  // namespace velomir
