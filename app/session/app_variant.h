#pragma once

#include "app/session/app_profile.h"
#include "engine/base/global.h"

namespace velomir {

struct AppVariant {
  static AppProfile& Current() { return Globals::Get<AppProfile>(); }
};

}  // namespace velomir
