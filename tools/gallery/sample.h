#pragma once

#include <string>
#include <vector>

#include "engine/ui/parts.h"

namespace velomir {

// Data for what only code fills: rows of lists, and the texts and pictures that an item leaves empty. With
// `isLong`, lists are full, and everything that code writes is as long as players can make it: the names are
// those of players from everywhere, and the amounts those of the richest.
void FillWithSample(UiComponent& item, bool isLong);

// What a player can't read: texts that are cut, that lie over each other or reach out of the screen.
std::vector<std::string> FindFaults(const UiComponent& item);

}  // namespace velomir
