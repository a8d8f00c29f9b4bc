#pragma once

#include "framework/core/dispatcher.h"

// The player's balances and who may have cash.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent Info_Updated{7};
constexpr CtrlEvent Module_GiftSwitchChange{101};
constexpr CtrlEvent Request_Delayed{195021};  // the game waits no longer for the answer to a request of value
constexpr CtrlEvent SetRewardConst{190018};
constexpr CtrlEvent EnableBasicInfo{190019};
}  // namespace CtrlMsg

namespace UICtrlMsg {
constexpr UICtrlEvent UpdateUI_GiftSwitch{201};
constexpr UICtrlEvent BasicInfoUI_Open{10035};
constexpr UICtrlEvent BasicInfoUI_Close{10036};
}  // namespace UICtrlMsg

namespace ModelMsg {
constexpr ModelEvent Database_UpdateUSD{1};
constexpr ModelEvent Database_UpdateCredit{2};
constexpr ModelEvent Database_UpdateGPCard{3};
}  // namespace ModelMsg

}  // namespace velomir
