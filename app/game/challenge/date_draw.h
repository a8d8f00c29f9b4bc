#pragma once

#include <array>

namespace velomir {

// Draws that depend on a date only, so that all players get the same: Knuth's subtractive generator.
class DateDraw {
 public:
  explicit DateDraw(int date);
  int Next();
  // From 1 to `count`.
  int Pick(int count);

 private:
  static constexpr int kRange = 2147483647;
  static constexpr int kLength = 55;
  static int Subtract(int from, int value) {
    const int difference = from - value;
    return difference < 0 ? difference + kRange : difference;
  }

  std::array<int, kLength + 1> table_{};  // from 1
  int first_ = 0, second_ = 21;
};

}  // namespace velomir
