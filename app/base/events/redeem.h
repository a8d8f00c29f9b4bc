/*
 * Declares the events of exchanging diamonds: CtrlEvent for requests, their results and fresh card
 * data, UICtrlEvent for the screens from the country list to the congratulation.
 */
#pragma once

#include "framework/core/dispatcher.h"

// Diamonds for gift cards and dollars.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent FinishCardRedeem{192001};
constexpr CtrlEvent RequsetRedeemRecord{192002};
constexpr CtrlEvent FreshGiftCard{192003};
constexpr CtrlEvent RedeemGifts{192004};
constexpr CtrlEvent RedeemPayPal{192005};
constexpr CtrlEvent RedeemCash{192006};
constexpr CtrlEvent FreshPayPalCard{192007};
constexpr CtrlEvent InitRedeemInfo{192008};
constexpr CtrlEvent FinishExchange{192009};
// Numbered among the requests that open features, such as OpenSpin with 195005, and not with the
// 1920xx of redeeming.
constexpr CtrlEvent OpenOrderNews{195020};
}  // namespace CtrlMsg

namespace UICtrlMsg {
// The numbers just below it are in use too: 303 is UpdateUI_BeInviteStatus.
constexpr UICtrlEvent UpdateUI_RedeemCountryList{304};
constexpr UICtrlEvent C_OpenRedeemUI{10043};
constexpr UICtrlEvent C_CloseRedeemUI{10044};
constexpr UICtrlEvent C_OpenCashLoginUI{10045};
constexpr UICtrlEvent C_CloseCashLoginUI{10046};
constexpr UICtrlEvent C_OpenGiftWalletUI{10047};
constexpr UICtrlEvent C_CloseGiftWalletUI{10048};
constexpr UICtrlEvent GPCardCongratulationUI_Open{10063};
constexpr UICtrlEvent GPCardCongratulationUI_Close{10064};
constexpr UICtrlEvent GPCardExchangeUI_Open{10065};
constexpr UICtrlEvent GPCardExchangeUI_Close{10066};
}  // namespace UICtrlMsg

}  // namespace velomir
