/*
 * Declares the events of the raffle, from its popups and tickets to its history and rewards.
 * CtrlEvent carries requests and results, while UICtrlEvent opens and closes the screens, so
 * asking for the feature and showing its screen are separate steps.
 */
#pragma once

#include "framework/core/dispatcher.h"

// The raffle.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent InitRafflePopupsProcess{191001};
constexpr CtrlEvent NextRafflePopupsProcess{191002};
constexpr CtrlEvent RafflePopupsProcessFinish{191003};
constexpr CtrlEvent FreshRaffleExtraInfo{191005};
constexpr CtrlEvent FreshRaffleHistoryInfo{191006};
constexpr CtrlEvent BuyTicketMsg{191007};
constexpr CtrlEvent GetFreeOrADTicketMsg{191009};
constexpr CtrlEvent GetRaffleRewardMsg{191010};
constexpr CtrlEvent ReqRaffleBasicInfo{191011};
constexpr CtrlEvent ReqRaffleExtraInfo{191012};
constexpr CtrlEvent ReqRaffleHistoryInfo{191013};
constexpr CtrlEvent FinishTickets{191014};  // with why there are none, or an empty text
// Not the same as C_OpenRaffleUI, which has another type and number. A button can pass this one to
// OpenFeature, which shows a tip instead while nobody listens.
constexpr CtrlEvent OpenRaffle{195007};
constexpr CtrlEvent OpenRaffleRules{195008};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent C_OpenRaffleUI{10019};
constexpr UICtrlEvent C_CloseRaffleUI{10020};
constexpr UICtrlEvent C_OpenLotteryRankUI{10021};
constexpr UICtrlEvent C_CloseLotteryRankUI{10022};
constexpr UICtrlEvent C_OpenRaffleRewardUI{10023};
constexpr UICtrlEvent C_CloseRaffleRewardUI{10024};
constexpr UICtrlEvent TicketBannerUI_Open{10055};
constexpr UICtrlEvent TicketBannerUI_Close{10056};  // with the one that has been read
constexpr UICtrlEvent RaffleRulesUI_Open{10057};
constexpr UICtrlEvent RaffleRulesUI_Close{10058};
}  // namespace UICtrlMsg

}  // namespace velomir
