/*
 * Holds sound in memory as float samples at one shared rate.
 */
#pragma once

#include <vector>

namespace velomir::sound {

inline constexpr int kRate = 44100;

using Samples = std::vector<float>;

struct Stereo {
  Samples left, right;
  // Both sides must be equally long: this asks only the left.
  std::size_t Size() const { return left.size(); }
};

}  // namespace velomir::sound
