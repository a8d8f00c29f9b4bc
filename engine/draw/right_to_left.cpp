#include "engine/draw/right_to_left.h"

#include <algorithm>
#include <numeric>
#include <string_view>

namespace velomir {
namespace {

// Each letter has one, two or four shapes, which lie side by side: alone, joined to the letter before it, to
// the next one, to both.
struct Shapes {
  char32_t first = 0;
  int count = 0;
};

constexpr char32_t kFirst = 0x621, kLast = 0x64a, kLam = 0x644, kAlef = 0x627, kLamWithAlef = 0xfef5;
// From kFirst to kLast; their shapes follow each other without a gap.
constexpr std::string_view kCounts = "122224242444442222444444440000004444444224";

// Of Persian and Urdu, as far as fonts have their shapes.
constexpr struct {
  char32_t letter;
  Shapes shapes;
} kOthers[] = {{0x679, {0xfb66, 4}}, {0x67e, {0xfb56, 4}}, {0x686, {0xfb7a, 4}}, {0x688, {0xfb88, 2}},
               {0x691, {0xfb8c, 2}}, {0x698, {0xfb8a, 2}}, {0x6a9, {0xfb8e, 4}}, {0x6af, {0xfb92, 4}},
               {0x6ba, {0xfb9e, 2}}, {0x6be, {0xfbaa, 4}}, {0x6cc, {0xfbfc, 4}}};

Shapes GetShapes(char32_t letter) {
  if (letter >= kFirst && letter <= kLast) {
    const auto at = kCounts.begin() + (letter - kFirst);
    const char32_t before =
        std::accumulate(kCounts.begin(), at, 0u, [](unsigned sum, char count) { return sum + count - '0'; });
    return {0xfe80 + before, *at - '0'};
  }
  const auto found = std::ranges::find(kOthers, letter, [](const auto& other) { return other.letter; });
  return found == std::end(kOthers) ? Shapes{} : found->shapes;
}

bool IsVowelSign(char32_t letter) {
  return (letter >= 0x591 && letter <= 0x5c7 && letter != 0x5be) || (letter >= 0x64b && letter <= 0x65f) ||
         letter == 0x670;
}

// Lam and one of four alefs are written as one.
int FindAlef(char32_t letter) {
  constexpr char32_t kAlefs[] = {0x622, 0x623, 0x625, kAlef};
  const auto found = std::ranges::find(kAlefs, letter);
  return found == std::end(kAlefs) ? -1 : static_cast<int>(found - kAlefs);
}

enum class Way { Either, Right, Left };  // the direction in which a letter leads

Way GetWay(char32_t letter) {
  if (IsFromRight(letter)) return Way::Left;
  const auto isIn = [letter](char32_t from, char32_t to) { return letter >= from && letter <= to; };
  const bool isLetter =
      isIn('0', '9') || isIn('A', 'Z') || isIn('a', 'z') || isIn(0xc0, 0x1fff) || isIn(0x3040, 0xfaff);
  return isLetter ? Way::Right : Way::Either;
}

// Spaces and signs go with the letters on both sides, or with the line.
void FillGaps(std::vector<Way>& ways, Way line) {
  Way before = line;
  for (auto way = ways.begin(); way != ways.end(); ++way) {
    if (*way != Way::Either) {
      before = *way;
      continue;
    }
    const auto next = std::find_if(way, ways.end(), [](Way one) { return one != Way::Either; });
    std::fill(way, next, next != ways.end() && *next == before ? before : line);
  }
}

}  // namespace

bool IsFromRight(char32_t letter) {
  const auto isIn = [letter](char32_t from, char32_t to) { return letter >= from && letter <= to; };
  const bool isNumber = isIn(0x660, 0x669);
  return !isNumber && (isIn(0x590, 0x8ff) || isIn(0xfb1d, 0xfdff) || isIn(0xfe70, 0xfeff));
}

void JoinArabicLetters(std::vector<char32_t>& letters) {
  std::ranges::replace_if(letters, IsVowelSign, 0);
  bool isJoined = false;  // the letter before leads on to this one
  for (auto letter = letters.begin(); letter != letters.end(); ++letter) {
    const Shapes shapes = GetShapes(*letter);
    if (*letter == 0) continue;
    const auto next = std::find_if(letter + 1, letters.end(), [](char32_t one) { return one != 0; });
    const char32_t after = next == letters.end() ? 0 : *next;
    const bool isJoining = isJoined && shapes.count > 1;
    const int alef = *letter == kLam ? FindAlef(after) : -1;
    isJoined = alef < 0 && shapes.count == 4 && GetShapes(after).count > 1;
    if (alef >= 0) {
      *letter = kLamWithAlef + 2 * alef + isJoining;
      *next = 0;
    } else if (shapes.count > 0) {
      *letter = shapes.first + isJoining + 2 * isJoined;
    }
  }
}

std::vector<int> GetVisualOrder(const std::vector<char32_t>& line) {
  std::vector<int> order(line.size());
  std::iota(order.begin(), order.end(), 0);
  std::vector<Way> ways(line.size());
  std::ranges::transform(line, ways.begin(), GetWay);
  if (std::ranges::find(ways, Way::Left) == ways.end()) return order;
  const Way way = *std::ranges::find_if(ways, [](Way one) { return one != Way::Either; });
  FillGaps(ways, way);
  // Runs that go against the line are turned around; a line that leads to the left is turned as a whole, too.
  for (std::size_t start = 0, end = 0; start < ways.size(); start = end) {
    while (end < ways.size() && ways[end] == ways[start]) ++end;
    if (ways[start] != way) std::reverse(order.begin() + start, order.begin() + end);
  }
  if (way == Way::Left) std::ranges::reverse(order);
  return order;
}

}  // namespace velomir
