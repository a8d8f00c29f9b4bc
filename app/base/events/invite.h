/*
 * Declares the events of invitations, referral codes and wake-ups: CtrlEvent for changed counts
 * and requests to the feature, UICtrlEvent for its screens.
 */
#pragma once

#include "framework/core/dispatcher.h"

// Friends: invitations, codes and wake-ups.

namespace velomir {

namespace CtrlMsg {
// 101, between this event and the next, is taken by Module_GiftSwitchChange of the balances.
constexpr CtrlEvent Module_InviteCountChange{100};
constexpr CtrlEvent Module_RankCommissionChange{102};
constexpr CtrlEvent OpenReferralCode{195004};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent UpdateUI_BeInviteStatus{303};
constexpr UICtrlEvent C_OpenInviteUI{10015};
constexpr UICtrlEvent C_CloseInviteUI{10016};
constexpr UICtrlEvent C_OpenReferralCodeUI{10017};
constexpr UICtrlEvent C_CloseReferralCodeUI{10018};
constexpr UICtrlEvent C_OpenWakeUpUI{10031};
constexpr UICtrlEvent C_CloseWakeUpUI{10032};
constexpr UICtrlEvent C_OpenWakeUpRuleUI{10033};
constexpr UICtrlEvent C_CloseWakeUpRuleUI{10034};
}  // namespace UICtrlMsg

}  // namespace velomir
