#include "app/ads/pages/ad_pages.h"

#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

TEST_F(ScreenTest, AnAdvertIsCountedDownTo) {
  auto& pages = Add<QmUIToolCtrl>();
  pages.Register<AdLoadingPrefab>();
  for (const bool isWheel : {false, true}) {
    int closed = 0;
    pages.OpenPage(AdLoadingPrefab::kPath, {this, [&] { ++closed; }}, isWheel);
    const auto& page = Shown<AdLoadingCom>("AdLoadingPrefab");
    EXPECT_EQ(page.text_showAds->IsShown(), !isWheel);
    for (const char* count : {"3", "2", "1"}) {
      EXPECT_EQ(page.text_timer->GetText(), count);
      Pass(0.52f);
    }
    Pass(0.5f);
    EXPECT_EQ(closed, 1);
  }
}

}  // namespace
}  // namespace velomir
