#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace velomir {

// The lines of a CSV text that aren't empty, each up to its last cell that isn't. A cell in quotes may hold
// commas, line breaks and doubled quotes.
struct SheetLine {
  int number = 0;
  std::vector<std::string> cells;
};
std::vector<SheetLine> ReadSheet(std::string_view text);

}  // namespace velomir
