#pragma once

#include "framework/core/dispatcher.h"

// Income for the time away.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent OpenOffline{195002};
}  // namespace CtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_OfflineUI_Open{33111};
constexpr UICtrlEvent Ctrl_OfflineUI_Close{33112};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
