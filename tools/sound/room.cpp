#include "room.h"

#include <cmath>

#include "samples.h"

namespace velomir::sound {
namespace {

constexpr double kTime = 2.1;  // seconds until the echo is a thousandth as loud
constexpr float kBrightness = 0.42f;
constexpr int kLengths[] = {1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797};

}  // namespace

Room::Room() {
  for (int i = 0; i < kWalls; ++i) {
    walls_[i].path.resize(kLengths[i]);
    walls_[i].keep = std::pow(0.001, kLengths[i] / (kTime * kRate));
  }
}

std::pair<float, float> Room::Hear(float left, float right) {
  std::array<float, kWalls> back;
  float sum = 0;
  for (int i = 0; i < kWalls; ++i) {
    Wall& wall = walls_[i];
    wall.softened += kBrightness * (wall.path[wall.at] - wall.softened);
    back[i] = wall.softened * wall.keep;
    sum += back[i];
  }
  // Each wall throws back what it heard from all of them, without adding any energy.
  std::pair<float, float> heard{0, 0};
  for (int i = 0; i < kWalls; ++i) {
    Wall& wall = walls_[i];
    wall.path[wall.at] = back[i] - sum * 2 / kWalls + (i % 2 ? right : left) * 0.5f;
    wall.at = (wall.at + 1) % wall.path.size();
    (i % 2 ? heard.second : heard.first) += (i % 4 < 2 ? back[i] : -back[i]);
  }
  return heard;
}

}  // namespace velomir::sound
