#include "app/game/challenge/date_draw.h"

namespace velomir {

DateDraw::DateDraw(int date) {
  int last = 161803398 - date;
  int next = 1;
  table_[kLength] = last;
  for (int i = 1; i < kLength; ++i) {
    int& entry = table_[21 * i % kLength];
    entry = next;
    next = Subtract(last, next);
    last = entry;
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i <= kLength; ++i) table_[i] = Subtract(table_[i], table_[1 + (i + 30) % kLength]);
  }
}

int DateDraw::Next() {
  first_ = first_ % kLength + 1;
  second_ = second_ % kLength + 1;
  int value = table_[first_] - table_[second_];
  if (value == kRange) --value;
  if (value < 0) value += kRange;
  return table_[first_] = value;
}

int DateDraw::Pick(int count) {
  return 1 + static_cast<int>(static_cast<double>(Next()) / kRange * count);
}

}  // namespace velomir
