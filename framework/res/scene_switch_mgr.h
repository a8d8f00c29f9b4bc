#pragma once

#include "engine/base/callback.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"

namespace velomir {

// The part of a switch between scenes that takes some frames: it lets go of what the old one had loaded, and
// then calls the new one back.
class SceneSwitchMgr : public BaseMonoMgr<SceneSwitchMgr> {
 public:
  using LoadCallBack = Callback<const Payload&>;

  void SwitchInitialScene(LoadCallBack loadHandler, Payload param) {
    Routine::Start(this, OnLoadInitialScene(std::move(loadHandler), std::move(param)));
  }
  void SwitchScene(LoadCallBack loadHandler, Payload param) {
    Routine::Start(this, OnLoadScene(std::move(loadHandler), std::move(param)));
  }

 private:
  Routine OnLoadInitialScene(LoadCallBack loadHandler, Payload param);
  Routine OnLoadScene(LoadCallBack loadHandler, Payload param);
};

}  // namespace velomir
