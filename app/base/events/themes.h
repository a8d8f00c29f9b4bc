/*
 * Declares the events by which skins are chosen, bought and applied to card fronts, card backs and
 * the background.
 */
#pragma once

#include "framework/core/dispatcher.h"

// Skins of the cards and the table.

namespace velomir {

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent UIEvent_UpdateSkinTime{31006};
constexpr UICtrlEvent UIEvent_SkinFront{31007};
constexpr UICtrlEvent UIEvent_SkinBack{31008};
constexpr UICtrlEvent UIEvent_SkinBG{31009};
constexpr UICtrlEvent Ctrl_ThemesOpen{33103};
constexpr UICtrlEvent Ctrl_ThemesClose{33104};
}  // namespace UICtrlMsg_Logic

namespace ThemesUIModelMsg {
// UICtrlEvent in spite of the namespace's name.
constexpr UICtrlEvent UIEvent_Choose_Skin{30201};
constexpr UICtrlEvent UIEvent_Bought_Skin{30202};
}  // namespace ThemesUIModelMsg

namespace GamePlayMsg_Logic {
// Each of the three parts has two events: the front is 32009 here for the play and 31007 for the
// screens.
constexpr GamePlayEvent GameControlUIEvent_SkinFront{32009};
constexpr GamePlayEvent GameControlUIEvent_SkinBack{32010};
constexpr GamePlayEvent GameControlUIEvent_SkinBG{32011};
}  // namespace GamePlayMsg_Logic

}  // namespace velomir
