#pragma once

#include "framework/core/dispatcher.h"

// Rocket, magic wand, and the diamonds that rounds offer.

namespace velomir {

namespace UICtrlMsg {
constexpr UICtrlEvent BigDiamonsUI_Open{10067};
constexpr UICtrlEvent BigDiamonsUI_Close{10068};
}  // namespace UICtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_RocketOpen{33205};
constexpr UICtrlEvent Ctrl_RocketClose{33206};
constexpr UICtrlEvent Ctrl_MagicOpen{33207};
constexpr UICtrlEvent Ctrl_MagicClose{33208};
constexpr UICtrlEvent Ctrl_RewardOpen{33221};
constexpr UICtrlEvent Ctrl_RewardClose{33222};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
