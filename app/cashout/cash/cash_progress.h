#pragma once

#include "engine/ui/progress.h"
#include "engine/ui/text.h"

namespace velomir {

// How far the player is from the next card: PPCardCtrl::GetOutlook. The bar gets there in that time, and
// isn't there when nothing is missing.
void ShowCashProgress(UiProgress& bar, UiText& text, float time = 0);

}  // namespace velomir
