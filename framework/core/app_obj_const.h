/*
 * Gives the top objects of the scene one shared place, with constant names and with references
 * reached through AppObjConst::Get. Nothing here fills the references, so code that uses one has
 * to run after it was set. PersistUtil marks what outlives a change of scene.
 */
#pragma once

#include "engine/base/global.h"
#include "engine/scene/object.h"

namespace velomir {

// The objects at the top of the scene and their fixed names.
struct AppObjConst {
  // The brackets belong to the name, so a comparison or search has to include them.
  static constexpr const char* TesselFrameGoName = "[TesselFrame]";
  static constexpr const char* LauncherGoName = "[Launcher]";
  static constexpr const char* EngineEventSystemGoName = "[EngineEventSystem]";
  static constexpr const char* ApplicationGoName = "[Application]";
  static constexpr const char* PlatformOS = "[PlatformOS]";
  static constexpr const char* Channel = "[Channel]";
  static constexpr const char* EngineSingletonGoName = "[EngineSingleton]";
  static constexpr const char* ManagerGoName = "[Manager]";
  static constexpr const char* DispatcherGoName = "[Dispatcher]";
  static constexpr const char* LoaderGoName = "[Loader]";
  static constexpr const char* WorldSpaceGoName = "[WorldSpace]";
  static constexpr const char* CameraGoName = "[Camera]";
  static constexpr const char* UIGoName = "[UI]";
  static constexpr const char* GamePlayGoName = "[GamePlay]";

  static AppObjConst& Get() { return Globals::Get<AppObjConst>(); }

  Ref<SceneObject> TesselFrameGo, LauncherGo, ApplicationGo, PlatformOSGo, ChannelGo, EngineSingletonGo,
      ManagerGo, DispatcherGo, LoaderGo, WorldSpaceGo, CameraGo, UIGo, GamePlayGo;
};

struct PersistUtil {
  // Keeps an object when the scene changes.
  static void SetDontDestroyOnLoad(SceneObject& object) { object.isPersistent = true; }
  // The flag sits on the object, so this keeps the whole object, not just the one component.
  static void SetDontDestroyOnLoad(Component& component) { component.GetObject().isPersistent = true; }
};

}  // namespace velomir
