#pragma once

#include "engine/base/global.h"

namespace velomir {

// How far the player has come.
struct AppGlobal {
  bool IsLoginSucceed = false;  // on the connection that is open now
  bool IsGameStart = false;     // the main scene has been shown

  static AppGlobal& Get() { return Globals::Get<AppGlobal>(); }
};

}  // namespace velomir
