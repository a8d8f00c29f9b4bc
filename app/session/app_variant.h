#pragma once

#include <string>

#include "app/session/ads_const.h"
#include "engine/base/global.h"

namespace velomir {

// What may differ from one build of this game to another: where its adverts are shown, and its font.
struct VariantProfile {
  std::string interstitialPlacement = QMAdConst::interstitialGameBack;
  std::string rewardedPlacement = QMAdConst::videoAd;
  std::string fontPath = "Lato-Bold";  // below DynamicFont, for texts that name none
};

struct AppVariant {
  static VariantProfile& Current() { return Globals::Get<VariantProfile>(); }
};

}  // namespace velomir
