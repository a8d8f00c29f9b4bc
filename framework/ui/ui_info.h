#pragma once

#include <cstdint>
#include <string>

#include "engine/base/math.h"

namespace velomir {

// The layers of the screens, back to front.
// The canvas holds the pages that are opened by path.
enum class UILayerType { None = -1, Bottom, Normal, Top, Highest, Canvas, Animation, Tips, Loading, System };

struct UIInfoConst {
  static constexpr Color DefaultUIMaskColor{0, 0, 0, 0.75f};
};

// How a screen wants to be opened. Each screen fills its own.
struct UIInfo {
  std::string packageName;
  std::string assetName;
  UILayerType layerType = UILayerType::Normal;
  // Events on the UICtrlDispatcher that open and close it, for going back.
  std::uint32_t openMsg = 0;
  std::uint32_t closeMsg = 0;
  bool isSwitchSceneCloseUI = false;
  bool isTickUpdate = false;          // its `Update` runs in every frame
  bool isClosetWorldRaycast = false;  // the world can't be touched while it is open
  bool isNeedUIAnimation = false;
  bool isDeafAtFirst = false;  // while it grows: taps are still meant for what lay there
  bool isNeedUIMask = false;
  bool isNeedUIMaskCloseUIEvent = false;  // a tap beside it reaches `CtrlCloseUI`
  Color uiMaskCustomColor = UIInfoConst::DefaultUIMaskColor;
  bool isWait = false;  // for an answer: what closes stays in sight until it is there

  // As large as the display: nothing of what lies behind it is seen.
  bool IsPage() const { return isClosetWorldRaycast && !isNeedUIMask && !isNeedUIAnimation; }
};

}  // namespace velomir
