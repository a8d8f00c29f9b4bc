/*
 * Declares the events of cash as typed constants: requests to open or close screens, and news that
 * reaches them. Both namespaces hold UICtrlEvent, so they only sort the names, and a number must
 * be unique across the two.
 */
#pragma once

#include "framework/core/dispatcher.h"

// Cash: earning it and cashing it out.

namespace velomir {

namespace UICtrlMsg {
constexpr UICtrlEvent UpdateUI_GiftCardUpdateCredit{251};
constexpr UICtrlEvent UpdateUI_GiftCardUpdateFetchCount{252};
constexpr UICtrlEvent UpdateUI_GiftCardFetchSuccessSource{253};
constexpr UICtrlEvent UpdateUI_PpCardEnableList{256};
constexpr UICtrlEvent UpdateUI_PpCardInventoryStatus{257};
constexpr UICtrlEvent UpdateUI_PpCardRedeemStatus{258};
constexpr UICtrlEvent UpdateUI_PpCardRedeemHistory{259};
constexpr UICtrlEvent C_OpenCashUI{10074};
constexpr UICtrlEvent C_TakeHomeCash{10075};
constexpr UICtrlEvent UpdateUI_HomeCash{10076};
constexpr UICtrlEvent PayPalTrialUI_Open{10059};
constexpr UICtrlEvent PayPalTrialUI_Close{10060};
constexpr UICtrlEvent PayPalTrialFriendsUI_Open{10061};
constexpr UICtrlEvent PayPalTrialFriendsUI_Close{10062};
// 11001 and 11002, of the same type, belong to the reconnect events of login.
constexpr UICtrlEvent SetPayPalTrialButtonDisplay{11003};
}  // namespace UICtrlMsg

namespace UICtrlMsg_Logic {
// Mind the spelling: PPCard in this pair, PPcard in the Big one.
constexpr UICtrlEvent PPCardUI_Open{33160};
constexpr UICtrlEvent PPCardUI_Close{33161};
constexpr UICtrlEvent PPcardBigUI_Open{33180};
constexpr UICtrlEvent PPcardBigUI_Close{33181};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
