#pragma once

#include "framework/core/dispatcher.h"

// The pages on the canvas.

namespace velomir {

namespace UICtrlMsg {
constexpr UICtrlEvent UpdateUI_ShowOneQmPage{206};
constexpr UICtrlEvent UpdateUI_closeOneQmPage{207};
constexpr UICtrlEvent UpdateUI_CloseAllQmPage{208};
}  // namespace UICtrlMsg

}  // namespace velomir
