#pragma once

#include "framework/core/dispatcher.h"

// A new day: NewDays at the player's own midnight, for tasks and challenges; the others at the server's hour,
// for all else. That may be before the player's midnight or after it, so texts tell how long it takes until
// then, and never "today" or "tomorrow".

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent NewDays{190001};
constexpr CtrlEvent DisposeDailyPerferences{190021};
constexpr CtrlEvent ServerNewDays{190022};
}  // namespace CtrlMsg

}  // namespace velomir
