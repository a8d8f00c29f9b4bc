#pragma once

#include "framework/core/dispatcher.h"

// The daily check-in.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent OpenCheckIn{195001};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenCheckInUI{10003};
constexpr UICtrlEvent C_CloseCheckInUI{10004};
}  // namespace UICtrlMsg

}  // namespace velomir
