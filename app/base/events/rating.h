#pragma once

#include "framework/core/dispatcher.h"

// Rating the game, and writing to us.

namespace velomir {

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenFeedBackUI{10009};
constexpr UICtrlEvent C_CloseFeedBackUI{10010};
constexpr UICtrlEvent C_OpenRateUsUI{10011};
constexpr UICtrlEvent C_CloseRateUsUI{10012};
constexpr UICtrlEvent C_OpenFullRateUI{10013};
constexpr UICtrlEvent C_CloseFullRateUI{10014};
}  // namespace UICtrlMsg

}  // namespace velomir
