#pragma once

#include "framework/core/dispatcher.h"

// Connecting, logging in and signing in.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent Login_Succeed{1};
constexpr CtrlEvent Login_ReloginWaitDelay{2};
constexpr CtrlEvent Login_ReloginWaitDelayEnd{3};
constexpr CtrlEvent Login_ReloginSucceed{4};
constexpr CtrlEvent Preferences_Inited{5};
constexpr CtrlEvent BindLoginTokenFinish{190005};
constexpr CtrlEvent BindMobileFinish{190006};
constexpr CtrlEvent AccountChanges{190023};  // the game is about to begin anew as another player
constexpr CtrlEvent AccountFound{190007};    // the game has begun anew as the player who has signed in
constexpr CtrlEvent EnableReconect{190013};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent UpdateUI_ShowNeed{1};
constexpr UICtrlEvent UpdateUI_ShowMust{2};
constexpr UICtrlEvent UpdateUI_ShowUpdate{151};
constexpr UICtrlEvent C_OpenReconnectUI{10005};
constexpr UICtrlEvent C_CloseReconnectUI{10006};
constexpr UICtrlEvent C_OpenUpdataUI{10007};
constexpr UICtrlEvent C_CloseUpdateUI{10008};
constexpr UICtrlEvent C_OpenLoginUI{10025};
constexpr UICtrlEvent C_CloseLoginUI{10026};
constexpr UICtrlEvent OpenReconnectFunc{11001};
constexpr UICtrlEvent CloseReconnectFunc{11002};
}  // namespace UICtrlMsg

namespace ChannelMsg {
constexpr ChannelEvent OnLoginBindToken{1000};
}  // namespace ChannelMsg

}  // namespace velomir
