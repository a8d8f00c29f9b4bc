#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/rating/rate_us_prefab.h"
#include "app/lobby/rating/rate_us_ui.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct RatingTest : ScreenTest {
  RatingTest() {
    Add<RateUsUICtrl>();
    Add<FullRateUICtrl>();
    Add<FeedBackUICtrl>();
    pages.Register<RateUsPrefab>();
    pages.Register<RateUsRateNowPrefab>();
    pages.Register<RateUsFeedbackPrefab>();
  }
  static int CountLit(const UiList& stars) {
    int lit = 0;
    for (int i = 0; i < stars.GetPartCount(); ++i) {
      lit += dynamic_cast<StarItemCom&>(*stars.GetRow(i)).cont_starStatus->GetPage();
    }
    return lit;
  }
  QmUIToolCtrl& pages = Add<QmUIToolCtrl>();
};

TEST_F(RatingTest, TheStarLeadsToTheStoreOrToUs) {
  phone.copyText = [](const std::string&) { ADD_FAILURE() << "there is nothing to copy"; };
  for (int star = 0; star < 5; ++star) {
    const std::string next = star < 3 ? "FeedBackUI" : "FullRateUI";
    Raise(UICtrlMsg::C_OpenRateUsUI);
    Pass(0.5f);
    UiList& stars = *Shown<RateUsBinding>("RateUsUI").list_star;
    EXPECT_EQ(CountLit(stars), 4);
    stars.onRowClick(star);
    Pass(0.5f);
    EXPECT_FALSE(IsOpen("RateUsUI"));
    ASSERT_TRUE(IsOpen(next.c_str()));
    Click(star < 3 ? *Shown<FeedBackBinding>("FeedBackUI").btn_feedback
                   : *Shown<FullRateBinding>("FullRateUI").btn_rateUs);
    Pass(0.5f);
    EXPECT_TRUE(IsOpen(next.c_str())) << "who comes back from there finds it open";
    EXPECT_EQ(prefs.hasRateUs, star >= 3);
    Raise(star < 3 ? UICtrlMsg::C_CloseFeedBackUI : UICtrlMsg::C_CloseFullRateUI);
    Pass(0.5f);
  }
}

TEST_F(RatingTest, AfterCashThePlayerConfirmsTheStars) {
  const auto rate = [&](std::initializer_list<int> taps) {
    pages.OpenPage(RateUsPrefab::kPath);
    Pass(0.5f);
    auto& rating = Shown<RateGiftCom>("RateUsPrefab");
    EXPECT_EQ(CountLit(*rating.list_star), 5);
    for (const int star : taps) rating.list_star->onRowClick(star);
    Click(*rating.btn_ok);
    Pass(0.5f);
    EXPECT_FALSE(IsOpen("RateUsPrefab"));
  };
  rate({3, 2});
  Click(*Shown<RateNoteCom>("RateUsFeedbackPrefab").btn_ok);
  Pass(0.5f);
  EXPECT_FALSE(IsOpen("RateUsFeedbackPrefab"));
  EXPECT_FALSE(prefs.hasRateUs);
  rate({});
  Click(*Shown<FullRateBinding>("RateUsRateNowPrefab").btn_rateUs);
  Pass(0.5f);
  EXPECT_FALSE(IsOpen("RateUsRateNowPrefab"));
  EXPECT_TRUE(prefs.hasRateUs);
}

}  // namespace
}  // namespace velomir
