#pragma once

namespace velomir {

// A skin's id tells what it is for by its ten thousands, and its level by the rest.
enum class SkinCategory { back = 1, front = 2, background = 3 };

inline SkinCategory GetSkinCategory(int id) {
  return static_cast<SkinCategory>(id / 10000);
}

struct DefaultSkin {
  static constexpr int back = 10001;
  static constexpr int front = 20001;
  static constexpr int background = 30001;
};

}  // namespace velomir
