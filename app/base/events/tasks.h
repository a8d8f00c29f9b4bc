#pragma once

#include "framework/core/dispatcher.h"

// Tasks and achievements.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent ClaimTaskAchievement{190003};     // a step was paid: its row of the table
constexpr CtrlEvent UpdataTaskAchivenmentUI{190004};  // other steps are open now
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenTaskAchievementUI{10027};
constexpr UICtrlEvent C_CloseTaskAchievementUI{10028};
constexpr UICtrlEvent TaskRed_Update{10071};
}  // namespace UICtrlMsg

}  // namespace velomir
