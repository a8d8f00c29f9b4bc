#pragma once

#include "framework/core/dispatcher.h"

// The news strip.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent AddBroadcast{190012};
constexpr CtrlEvent EnableBroadcast{190014};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenBroadcastUI{10001};
constexpr UICtrlEvent C_CloseBroadcastUI{10002};
}  // namespace UICtrlMsg

}  // namespace velomir
