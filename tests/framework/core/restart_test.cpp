#include <gtest/gtest.h>

#include <map>

#include "engine/frame/engine.h"
#include "engine/scene/world.h"
#include "engine/time/tween.h"
#include "framework/core/app.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/coroutine_mgr.h"
#include "framework/core/dispatcher_mgr.h"
#include "framework/core/global_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/scene_mgr.h"
#include "framework/core/t_application.h"
#include "framework/core/timer_mgr.h"
#include "framework/res/res_mgr.h"
#include "framework/res/scene_switch_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

struct SmallModel : BaseModel {
  void AddListener() override { Listen(AppMsg::Scene_Switch, &SmallModel::OnSwitch); }
  void OnSwitch() {}
};

// Hangs on the engine, which doesn't end with it, and has something to do when it ends.
struct SmallMgr : BaseMgr<SmallMgr> {
  static inline int calls = 0;
  void Init() override {
    Engine::Get().onFrame.Add({this, [] { ++calls; }});
    TimerUtil::GlobalTimer()->AddTimer(100, {this, [] {}});
  }
};

struct SmallScene : BaseScene {
  static inline Ref<SceneObject> content;
  int SceneIdx() const override { return 0; }
  AssetLoader* GetLoader() override { return nullptr; }
  void OnSwitchSceneComplete(const Payload&) override {
    content = SceneObject::Create("content of the scene");
    TimerUtil::GlobalTimer()->AddLoopTimer(1, {this, [] {}});
  }
};

// A whole application, as small as it gets.
struct SmallApplication : TApplication {
  void Enable() override {
    TApplication::Enable();
    AddManagers<DispatcherMgr, GameMgr, ModuleMgr, SceneMgr, CoroutineMgr, SceneSwitchMgr, TimerMgr, UIMgr,
                ResMgr, SmallMgr>();
    SceneMgr::Instance()->AddScene(Owned<BaseScene>(new SmallScene));
    ModuleMgr::Instance()->Add<SmallModel>();
    GlobalMgr::Instance()->StartUp();
    IsRestart ? GameMgr::Instance()->EnterMain() : GameMgr::Instance()->InitialMain();
  }
  template<class... Managers>
  static void AddManagers() {
    (GlobalMgr::Instance()->AddMgr(Managers::Instance()), ...);
  }
};

// Everything that a start could leave behind.
std::map<std::string, int> TakeStock() {
  SmallMgr::calls = 0;
  Engine::Get().Step(0.05f);
  std::map<std::string, int> stock;
  for (const auto& root : World::Get().GetRoots()) {
    root->Walk([&](SceneObject& object) { ++stock[object.name]; });
  }
  stock["(tweens)"] = Tween::Count();
  stock["(routines)"] = Routine::Count();
  stock["(timers)"] = TimerUtil::GlobalTimer()->GetCount();
  stock["(listens)"] = HasListener(AppMsg::Scene_Switch);
  stock["(objects)"] = Tracked::GetCount();
  stock["(managers called)"] = SmallMgr::calls;
  return stock;
}

void RunFrames() {
  for (int i = 0; i < 20; ++i) Engine::Get().Step(0.05f);
}

TEST(Restart, EndsInTheSameStateAndLeavesNothingBehind) {
  auto& application = SceneObject::Create(AppObjConst::ApplicationGoName)->Add<SmallApplication>();
  App::InitApplication(application);
  RunFrames();
  const auto first = TakeStock();
  EXPECT_EQ(first.at("content of the scene"), 1);
  EXPECT_EQ(first.at("(listens)"), 1);
  EXPECT_EQ(first.at("(managers called)"), 1);
  for (int restart = 1; restart <= 2; ++restart) {
    App::Restart();
    App::Restart();  // one at a time
    while (SmallScene::content) Engine::Get().Step(0.05f);
    SmallMgr::calls = 0;
    Engine::Get().Step(0.05f);
    EXPECT_EQ(SmallMgr::calls, 0) << "nothing runs on once the world is gone";
    RunFrames();
    EXPECT_EQ(TakeStock(), first) << "after restart " << restart;
    EXPECT_TRUE(application.IsRestart);
    EXPECT_EQ(application.RestartCount, restart);
  }
}

}  // namespace
}  // namespace velomir
