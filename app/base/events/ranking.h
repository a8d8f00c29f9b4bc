#pragma once

#include "framework/core/dispatcher.h"

// The ranking. Any number will do that no other event has: a test tells one that is taken.

namespace velomir {

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_RankUI_Open{33105};
constexpr UICtrlEvent Ctrl_RankUI_Close{33106};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
