#pragma once

#include <vector>

#include "app/game/table/layout.h"

namespace velomir {

// Leaves out of a way to win whatever it can do without: detours, moves to and fro, cards that needn't move.
std::vector<Move> Shorten(const Layout& start, const std::vector<Move>& way);

}  // namespace velomir
