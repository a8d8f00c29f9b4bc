#pragma once

#include "framework/core/dispatcher.h"

// The main screen.

namespace velomir {

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_MainUI_Open{33107};
constexpr UICtrlEvent Ctrl_MainUI_Close{33108};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
