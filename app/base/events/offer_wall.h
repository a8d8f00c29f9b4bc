#pragma once

#include "framework/core/dispatcher.h"

// Offers of partners.

namespace velomir {

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent OffWallUI_Open{33130};
constexpr UICtrlEvent OffWallUI_Close{33131};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
