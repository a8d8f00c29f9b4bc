#pragma once

#include "framework/core/dispatcher.h"

// A new day: NewDays where the player is, the others on the server.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent NewDays{190001};
constexpr CtrlEvent DisposeDailyPerferences{190021};
constexpr CtrlEvent ServerNewDays{190022};
}  // namespace CtrlMsg

}  // namespace velomir
