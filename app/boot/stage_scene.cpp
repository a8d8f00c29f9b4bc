#include "app/boot/stage_scene.h"

#include "app/config/text.h"
#include "framework/res/load_pipeline_mgr.h"

namespace velomir {

void StageScene::OnEnter() {
  Listen(AppMsg::UI_LoadingUIProgressComplete, &StageScene::OnLoadingComplete);
  App::SetLoadingUI(GetText(sentence_), 0);
}

void StageScene::OnLeave() {
  StopListening();
  LoadPipelineMgr::Instance()->UnloadPreLoad(PreLoadId());
}

void StageScene::OnSwitchSceneComplete(const Payload&) {
  LoadPipelineMgr::Instance()->PreLoad(PreLoadId(), sceneLoader_, preLoadAssets_,
                                       {this, &StageScene::OnPreLoadProgress},
                                       {this, &StageScene::OnPreLoadComplete});
}

void StageScene::OnLoadingComplete() {
  LogUtil::Log("[{}]ShowScene", name_);
  HideLoadingUI(false);
}

}  // namespace velomir
