#pragma once

#include <string>

#include "app/session/ads_const.h"
#include "engine/base/global.h"

namespace velomir {

// What may differ from one build of this game to another: where its adverts are shown.
struct VariantProfile {
  std::string interstitialPlacement = QMAdConst::interstitialGameBack;
  std::string rewardedPlacement = QMAdConst::videoAd;
};

struct AppVariant {
  static VariantProfile& Current() { return Globals::Get<VariantProfile>(); }
};

}  // namespace velomir
