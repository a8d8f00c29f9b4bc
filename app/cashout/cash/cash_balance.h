#pragma once

#include "screens/common.h"

namespace velomir {

// The balance on its way to the next card: "$0.64 of $1". Without one, or above its price, it stands alone.
void ShowCashBalance(ConditionRowCom& row, float time = 0);

}  // namespace velomir
