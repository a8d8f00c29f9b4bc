#pragma once

#include "engine/ui/progress.h"
#include "engine/ui/text.h"

namespace velomir {

// How far the player's cash is from a card of so many dollars.
void ShowCashProgress(UiProgress& bar, UiText& text, int dollars);

}  // namespace velomir
