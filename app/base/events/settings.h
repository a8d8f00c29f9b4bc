/*
 * Declares the events for settings, privacy, age, career, rules and statistics, with CtrlEvent for
 * requests and UICtrlEvent for screens.
 */
#pragma once

#include "framework/core/dispatcher.h"

// Settings, rules and statistics.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent OpenSetting{195006};
constexpr CtrlEvent OpenPrivacyNotice{195009};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent WaterMaskUI_Open{10053};
constexpr UICtrlEvent WaterMaskUI_Close{10054};
// Has no closing partner here, unlike the other screens in this header.
constexpr UICtrlEvent C_OpenAgeUI{10102};
}  // namespace UICtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_CareerOpen{33010};
constexpr UICtrlEvent Ctrl_CareerClose{33011};
constexpr UICtrlEvent Ctrl_RulesOpen{33012};
constexpr UICtrlEvent Ctrl_RulesClose{33013};
constexpr UICtrlEvent Ctrl_StatisticsOpen{33014};
constexpr UICtrlEvent Ctrl_StatisticsClose{33015};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
