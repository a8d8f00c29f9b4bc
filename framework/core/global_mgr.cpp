#include "framework/core/global_mgr.h"

#include <algorithm>

#include "framework/core/app.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/scene_mgr.h"

namespace velomir {

void GlobalMgr::AddMgr(IMgr* mgr) {
  if (mgr && std::find(allMgr_.begin(), allMgr_.end(), mgr) == allMgr_.end()) allMgr_.push_back(mgr);
}

void GlobalMgr::StartUp() {
  LogUtil::Log("[GlobalMgr]StartUp Start");
  for (IMgr* mgr : allMgr_) mgr->Init();
  for (IMgr* mgr : allMgr_) mgr->StartUp();
  LogUtil::Log("[GlobalMgr]StartUp End");
}

void GlobalMgr::DisposeAllMgr() {
  for (IMgr* mgr : allMgr_) mgr->DisposeBefore();
  for (IMgr* mgr : allMgr_) mgr->Dispose();
  if (auto& group = AppObjConst::Get().ManagerGo) group->Destroy();
  allMgr_.clear();
}

void GameMgr::RestartGame() {
  LogUtil::Log("[GameMgr]RestartGame");
  App::Restart();
}
void GameMgr::QuitGame() {
  LogUtil::Log("[GameMgr]QuitGame");
  App::Quit();
}
void GameMgr::InitialMain() {
  LogUtil::Log("[GameMgr]InitialMain");
  SceneMgr::Instance()->InitialMain({});
}
void GameMgr::EnterMain() {
  LogUtil::Log("[GameMgr]EnterMain");
  SceneMgr::Instance()->SwitchScene(SceneMgr::DefaultMainSceneIdx, {});
}

}  // namespace velomir
