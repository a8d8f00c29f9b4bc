#pragma once

#include <vector>

#include "engine/base/random.h"

// Draws from tables whose rows have a `rate`, their weight in hundredths.

namespace velomir {

template<class Row>
int GetWeight(const Row& row) {
  return std::max(0, static_cast<int>(row.rate * 100));
}

template<class Row>
int SumWeights(const std::vector<Row>& rows) {
  int sum = 0;
  for (const Row& row : rows) sum += GetWeight(row);
  return sum;
}

// None when no row has a weight.
template<class Row>
const Row* DrawRow(const std::vector<Row>& rows) {
  int place = Random::Range(0, SumWeights(rows));
  for (const Row& row : rows) {
    place -= GetWeight(row);
    if (place < 0) return &row;
  }
  return nullptr;
}

}  // namespace velomir
