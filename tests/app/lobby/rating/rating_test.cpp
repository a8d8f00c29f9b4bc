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
    pages.Register<RateUsPrefab>();
    pages.Register<RateUsRateNowPrefab>();
  }
  static int CountLit(const UiList& stars) {
    int lit = 0;
    for (int i = 0; i < stars.GetCount(); ++i) {
      lit += dynamic_cast<StarItemCom&>(*stars.GetRow(i)).cont_starStatus->GetPage();
    }
    return lit;
  }
  QmUIToolCtrl& pages = Add<QmUIToolCtrl>();
};

TEST_F(RatingTest, EveryNumberOfStarsLeadsToTheSameChoice) {
  for (int star = 0; star < RatingBar::kStars; ++star) {
    Raise(UICtrlMsg::C_OpenRateUsUI);
    Pass(0.5f);
    UiList& stars = *Shown<RateUsCom>("RateUsUI").list_star;
    EXPECT_EQ(CountLit(stars), 0);
    stars.onRowClick(star);
    Pass(0.5f);
    EXPECT_FALSE(IsOpen("RateUsUI"));
    EXPECT_TRUE(IsOpen("FullRateUI"));
    Raise(UICtrlMsg::C_CloseFullRateUI);
    Pass(0.5f);
  }
}

TEST_F(RatingTest, AfterAGiftCardThePlayerConfirmsTheStars) {
  pages.OpenPage(RateUsPrefab::kPath);
  Pass(0.5f);
  auto& rating = Shown<RateGiftCom>("RateUsPrefab");
  EXPECT_FALSE(rating.btn_ok->IsEnabled());
  rating.list_star->onRowClick(3);
  rating.list_star->onRowClick(1);
  EXPECT_EQ(CountLit(*rating.list_star), 2);
  Click(*rating.btn_ok);
  Pass(0.5f);
  EXPECT_FALSE(IsOpen("RateUsPrefab"));
  Click(*Shown<FullRateCom>("RateUsRateNowPrefab").btn_rateUs);
  Pass(0.5f);
  EXPECT_FALSE(IsOpen("RateUsRateNowPrefab"));
  EXPECT_TRUE(prefs.hasRateUs);
}

}  // namespace
}  // namespace velomir
