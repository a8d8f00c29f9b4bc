#pragma once

#include "framework/core/dispatcher.h"

// The game's start, and what may greet the player then.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent Game_StartBefore{8};
constexpr CtrlEvent Game_Start{9};
constexpr CtrlEvent NextGameStartProcess{190015};
constexpr CtrlEvent GameStartProcessFinish{190016};
constexpr CtrlEvent GameStartProcess{190020};
}  // namespace CtrlMsg

}  // namespace velomir
