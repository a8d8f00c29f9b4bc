#pragma once

#include <memory>

#include "framework/res/asset.h"

namespace velomir {

// A film in the Theora format, picture by picture.
class TheoraClip {
 public:
  // Throws for what is no film, or one of enormous pictures.
  explicit TheoraClip(const VideoClip& film);
  ~TheoraClip();

  void Update(float seconds);
  // After its last picture, which stays.
  bool IsOver() const;
  const Picture& GetPicture() const { return picture_; }

 private:
  struct Decoder;
  void Show();

  std::unique_ptr<Decoder> decoder_;
  std::string name_;
  Picture picture_;
  float time_ = 0;
  int shown_ = 0;  // pictures so far
};

}  // namespace velomir
