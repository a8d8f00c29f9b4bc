#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/math.h"

namespace velomir {

class Texture;

// A picture as the painter draws it: a rectangle of an atlas page or of a texture of its own. Sizes are in
// design pixels, whatever scale the page was drawn at. Cheap to copy.
struct Picture {
  std::shared_ptr<Texture> texture;
  Vec2 size;   // with the transparent rim that the atlas cut off
  Rect drawn;  // the part of it that has pixels
  Rect area;   // where these lie on the texture, from 0 to 1
  Rect inner;  // what stretches when it is drawn as a nine-slice; empty when it has no such rectangle
  std::string name;

  explicit operator bool() const { return texture != nullptr; }
};

// All pictures by asset path, such as "Atlas/Cards1/img_hearts_a1". Works without a window too: sizes are
// known then, and drawing does nothing.
class Pictures {
 public:
  // A missing picture is logged once and replaced by a visible stand-in.
  static const Picture& Get(std::string_view path);
  static bool Has(std::string_view path);
  // Reads what is drawn soon on another thread, and whatever shares its page.
  static void Prepare(std::string_view path);
  static bool IsPreparing(std::string_view path);
  // Reads the files of all pictures, at every scale, only to find out whether they are good: the log says
  // which aren't. How many pictures there are.
  static int ReadAll();
  // Decodes a PNG, JPEG or WebP from outside. Refuses more than `largest` pixels a side; none on failure.
  // One whose shorter side has more than `shown` pixels is kept smaller.
  static Picture FromBytes(std::string_view bytes, std::string_view name, int largest = 2048,
                           int shown = 2048);
  static Picture FromPixels(int width, int height, const std::uint32_t* rgba, std::string_view name);
};

}  // namespace velomir
