#pragma once

#include "framework/core/dispatcher.h"

// The list of activities.

namespace velomir {

namespace UICtrlMsg {
constexpr UICtrlEvent ActivityUI_Open{10039};
constexpr UICtrlEvent ActivityUI_Close{10040};
}  // namespace UICtrlMsg

}  // namespace velomir
