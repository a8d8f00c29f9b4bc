#pragma once

#include "framework/core/dispatcher.h"

// The game's start, and what may greet the player then.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent Game_StartBefore{8};
constexpr CtrlEvent Game_Start{9};
constexpr CtrlEvent NextGameStartProcess{190015};
constexpr CtrlEvent GameStartProcessFinish{190016};
constexpr CtrlEvent GameStartProcess{190020};
constexpr CtrlEvent OpenPrivacyNotice{195009};
constexpr CtrlEvent OpenCheckIn{195001};
constexpr CtrlEvent OpenOffline{195002};
constexpr CtrlEvent OpenSubscribe{195003};
constexpr CtrlEvent OpenReferralCode{195004};
constexpr CtrlEvent OpenSpin{195005};
constexpr CtrlEvent OpenSetting{195006};
constexpr CtrlEvent OpenRaffle{195007};
constexpr CtrlEvent OpenRaffleRules{195008};
constexpr CtrlEvent OpenSignIn{195010};
}  // namespace CtrlMsg

}  // namespace velomir
