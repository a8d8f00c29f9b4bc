/*
 * Waits a little, then hands the payload to the new scene's handler; only `OnLoadScene` frees
 * memory in between.
 */
#include "framework/res/scene_switch_mgr.h"

#include "framework/res/res_mgr.h"

namespace velomir {

Routine SceneSwitchMgr::OnLoadInitialScene(LoadCallBack loadHandler, Payload param) {
  co_await WaitForNextFrame();
  loadHandler(param);
}

Routine SceneSwitchMgr::OnLoadScene(LoadCallBack loadHandler, Payload param) {
  co_await Seconds(0.1f);
  // Cleared before the collection, so that what only this cache held can go with it.
  ResMgr::Instance()->assetsDynamicCacheDict.clear();
  ResMgr::Instance()->GCAssets(true);
  loadHandler(param);
}

}  // namespace velomir
