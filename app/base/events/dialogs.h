/*
 * Declares the opening and closing events of screens that no single feature owns. Each screen has
 * a pair of UICtrlEvent constants, with the even and odd places differing from pair to pair, so go
 * by the name.
 */
#pragma once

#include "framework/core/dispatcher.h"

// The screens that all features share.

namespace velomir {

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenRewardTrasitionUI{10029};
constexpr UICtrlEvent C_CloseRewardTrasitionUI{10030};
constexpr UICtrlEvent GameLoadingUI_Open{10037};
constexpr UICtrlEvent GameLoadingUI_Close{10038};
constexpr UICtrlEvent Ctrl_LoadingOpen{10049};
constexpr UICtrlEvent Ctrl_LoadingClose{10050};
constexpr UICtrlEvent C_OpenTipsUI{10051};
constexpr UICtrlEvent C_CloseTipsUI{10052};
constexpr UICtrlEvent InterstitialUI_Open{10072};
constexpr UICtrlEvent InterstitialUI_Close{10073};
constexpr UICtrlEvent MaskUI_Open{10100};
constexpr UICtrlEvent MaskUI_Close{10101};
constexpr UICtrlEvent CongratulationUI_Open{10141};
constexpr UICtrlEvent CongratulationUI_Close{10142};
}  // namespace UICtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent Ctrl_CongratulateUI_Open{33109};
constexpr UICtrlEvent Ctrl_CongratulateUI_Close{33110};
// A different event from UICtrlMsg::Ctrl_LoadingOpen, which is 10049. Write the namespace out, as
// the bare name is ambiguous where both are in use.
constexpr UICtrlEvent Ctrl_LoadingOpen{33215};
constexpr UICtrlEvent Ctrl_LoadingClose{33216};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
