#pragma once

#include <array>
#include <utility>
#include <vector>

namespace velomir::sound {

// A gentle hall: eight delays that feed each other, and lose the high sounds first.
class Room {
 public:
  Room();
  // What comes back from the walls.
  std::pair<float, float> Hear(float left, float right);

 private:
  static constexpr int kWalls = 8;

  struct Wall {
    std::vector<float> path;
    std::size_t at = 0;
    float keep = 0;
    float softened = 0;
  };
  std::array<Wall, kWalls> walls_;
};

}  // namespace velomir::sound
