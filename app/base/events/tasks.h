#pragma once

#include "framework/core/dispatcher.h"

// Tasks and achievements.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent UpdataTaskAchivenmentUI{190004};  // a step was claimed
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenTaskAchievementUI{10027};
constexpr UICtrlEvent C_CloseTaskAchievementUI{10028};
constexpr UICtrlEvent TaskRed_Update{10071};
}  // namespace UICtrlMsg

}  // namespace velomir
