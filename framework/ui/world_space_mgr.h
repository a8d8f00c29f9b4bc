#pragma once

#include "framework/core/app_obj_const.h"
#include "framework/core/singleton.h"

namespace velomir {

// The root of what stands in the world and belongs to no scene of its own.
class WorldSpaceMgr : public BaseMonoMgr<WorldSpaceMgr> {
 public:
  void Init() override {
    AppObjConst::Get().WorldSpaceGo = SceneObject::Create(AppObjConst::WorldSpaceGoName);
    PersistUtil::SetDontDestroyOnLoad(*AppObjConst::Get().WorldSpaceGo);
  }
  // Covers the world, if somebody has made one.
  Ref<SceneObject> worldMask;
  void InitWorldMask() {}
  void SetWorldMaskActive(bool value) {
    if (worldMask) worldMask->SetActive(value);
  }
  // Its place in its parent stays as it is.
  void In(SceneObject& object) { object.SetParent(AppObjConst::Get().WorldSpaceGo.Get()); }
  void OnDestroyed() override {
    if (auto& root = AppObjConst::Get().WorldSpaceGo) root->Destroy();
  }
};

}  // namespace velomir
