#pragma once

#include "framework/core/dispatcher.h"

// The reward of each day.

namespace velomir {

namespace CtrlMsg {
constexpr CtrlEvent OpenSignIn{195010};
}  // namespace CtrlMsg

}  // namespace velomir
