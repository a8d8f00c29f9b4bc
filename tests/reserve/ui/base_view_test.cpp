#include "reserve/ui/base_view.h"

#include <gtest/gtest.h>

#include "engine/base/make.h"
#include "framework/res/res_mgr.h"

namespace velomir {
namespace {

struct View : BaseView {
  static inline int heard = 0;
  void AddListener() override { Listen(AppMsg::Scene_Switch, &View::OnSwitch); }
  void OnSwitch() { ++heard; }
};

TEST(BaseView, ListensAndLoadsWhileItLives) {
  View::heard = 0;
  Owned<View> view;
  Make<View>([&](Owned<View> made) { view = std::move(made); }).loader.SyncLoadSprite("Sprite/Maps/2");
  Raise(AppMsg::Scene_Switch);
  view.reset();
  Raise(AppMsg::Scene_Switch);
  EXPECT_EQ(View::heard, 1);
  EXPECT_EQ(ResMgr::Instance()->assetsDynamicCacheDict.size(), 1) << "kept for the next one";
}

}  // namespace
}  // namespace velomir
