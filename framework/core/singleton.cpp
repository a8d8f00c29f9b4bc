#include "framework/core/singleton.h"

#include "framework/core/app_obj_const.h"

namespace velomir {

void SetSelfParentRoot(SceneObject& object, const std::string& group) {
  AppObjConst& objects = AppObjConst::Get();
  SceneObject* root = objects.EngineSingletonGo.Get();
  if (!root) return;
  if (group.empty()) return object.SetParent(root);
  SceneObject* parent = root->Find(group);
  if (!parent) {
    parent = SceneObject::Create(group, root);
    if (group == AppObjConst::ManagerGoName) objects.ManagerGo = parent;
    if (group == AppObjConst::DispatcherGoName) objects.DispatcherGo = parent;
    if (group == AppObjConst::LoaderGoName) objects.LoaderGo = parent;
  }
  object.SetParent(parent);
}

}  // namespace velomir
