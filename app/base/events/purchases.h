/*
 * Declares one CtrlEvent that asks for the subscription and the UICtrlEvent pairs that open and
 * close its offer and success screens.
 */
#pragma once

#include "framework/core/dispatcher.h"

// The subscription.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent OpenSubscribe{195003};
}  // namespace CtrlMsg

namespace UICtrlMsg_Logic {
constexpr UICtrlEvent SubscribeUI_Open{33140};
constexpr UICtrlEvent SubscribeUI_Close{33141};
constexpr UICtrlEvent SubscribeSuccessUI_Open{33150};
constexpr UICtrlEvent SubscribeSuccessUI_Close{33151};
}  // namespace UICtrlMsg_Logic

}  // namespace velomir
