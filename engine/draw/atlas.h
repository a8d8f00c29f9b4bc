#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/files/asset_source.h"

namespace velomir {

// All pictures that the build packed, in the scale that suits the display.
class Atlas {
 public:
  static Atlas& Get();
  Atlas();

  const Picture& Find(std::string_view path);
  bool Has(std::string_view path) const {
    return AssetSource<Picture>::Find(path) || pictures_.contains(path);
  }
  // For a check. How many pictures there are.
  int ReadFiles() const;

  // Gives back the display's copies of pages that nobody shows. They are read again when they are drawn.
  void UnloadUnused();

  // The page that most pictures lie on, and the pixels of it that are left to letters and shapes.
  struct GlyphRoom {
    std::shared_ptr<Texture> texture;
    int x = 0, y = 0, width = 0, height = 0;
  };
  const GlyphRoom& GetGlyphRoom() const { return glyphRoom_; }

 private:
  void ReadIndex(const std::string& folder);

  std::map<std::string, Picture, std::less<>> pictures_;
  std::map<std::string, Picture, std::less<>> missing_;
  GlyphRoom glyphRoom_;
};

}  // namespace velomir
