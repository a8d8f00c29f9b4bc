#include "sheet.h"

namespace velomir {
namespace {

std::string ReadCell(std::string_view text, std::size_t& at, int& line) {
  std::string cell;
  bool isQuoted = false;
  for (; at < text.size(); ++at) {
    const char sign = text[at];
    if (sign == '"') {
      const bool isDoubled = isQuoted && at + 1 < text.size() && text[at + 1] == '"';
      if (isDoubled)
        cell += text[at++];
      else
        isQuoted = !isQuoted;
    } else if (!isQuoted && (sign == ',' || sign == '\n')) {
      break;
    } else if (sign != '\r') {
      if (sign == '\n') ++line;
      cell += sign;
    }
  }
  return cell;
}

}  // namespace

std::vector<SheetLine> ReadSheet(std::string_view text) {
  std::vector<SheetLine> lines;
  int number = 1;
  constexpr std::string_view kMark = "\xEF\xBB\xBF";  // Excel begins with it
  if (text.starts_with(kMark)) text.remove_prefix(kMark.size());
  for (std::size_t at = 0; at < text.size(); ++at, ++number) {
    SheetLine line{number, {ReadCell(text, at, number)}};
    while (at < text.size() && text[at] == ',') line.cells.push_back(ReadCell(text, ++at, number));
    // Excel ends lines with commas for columns that were used once.
    while (!line.cells.empty() && line.cells.back().empty()) line.cells.pop_back();
    if (!line.cells.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

}  // namespace velomir
