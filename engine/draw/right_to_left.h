#pragma once

#include <cstdint>
#include <vector>

namespace velomir {

// Whether it leads to the left.
bool IsFromRight(char32_t letter);

// Arabic letters take the shape that joins them to their neighbours. Those that have become part of another,
// and signs for vowels, are 0.
void JoinArabicLetters(std::vector<char32_t>& letters);

// In which order the letters of a line stand, from left to right. Hebrew and Arabic run the other way, and
// what is Latin or a number in them keeps its own.
std::vector<int> GetVisualOrder(const std::vector<char32_t>& line);

}  // namespace velomir
