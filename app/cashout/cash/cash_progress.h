#pragma once

#include "engine/ui/progress.h"
#include "engine/ui/text.h"

namespace velomir {

// How far the player's cash is from a card of so many dollars. The bar gets there in that time, and isn't
// there when there is more than enough.
void ShowCashProgress(UiProgress& bar, UiText& text, int dollars, float time = 0);

}  // namespace velomir
