#include "app/boot/stage_scene.h"

#include "app/config/text.h"
#include "framework/core/app.h"

namespace velomir {

void StageScene::OnEnter() {
  Listen(AppMsg::UI_LoadingUIProgressComplete, &StageScene::OnLoadingComplete);
  App::SetLoadingUI(GetText(sentence_), 0);
}

// It has no assets of its own to wait for.
void StageScene::OnSwitchSceneComplete(const Payload&) {
  App::SetLoadingUIProgressComplete();
}

void StageScene::OnLoadingComplete() {
  Log::Info("[{}]ShowScene", name_);
  HideLoadingUI(false);
}

}  // namespace velomir
