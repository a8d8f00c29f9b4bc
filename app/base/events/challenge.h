/*
 * Splits the daily challenge into CtrlEvent for its course and outcome and UICtrlEvent for its
 * screens; whoever raises or hears one must use the type it is declared with.
 */
#pragma once

#include "framework/core/dispatcher.h"

// The daily challenge.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent DailyChallengeStart{190008};
constexpr CtrlEvent DailyChallengeFinish{190009};
constexpr CtrlEvent DailyChallengeWin{190010};
constexpr CtrlEvent DailyChallengeLose{190011};
}  // namespace CtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_DailyChallengeOpen{2000100};
constexpr UICtrlEvent Ctrl_DailyChallengeClose{2000101};
constexpr UICtrlEvent DailyChallengeRuleUI_Open{2000102};
constexpr UICtrlEvent DailyChallengeRuleUI_Close{2000103};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
