#pragma once

#include "framework/core/dispatcher.h"

// The wheel.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent OpenSpin{195005};
}  // namespace CtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_SpinOpen{33101};
constexpr UICtrlEvent Ctrl_SpinClose{33102};
constexpr UICtrlEvent SpinExtraUI_Open{33120};
constexpr UICtrlEvent SpinExtraUI_Close{33121};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
