/*
 * Plays numbered pictures as a film: the constructor collects them once, Update moves the time,
 * and GetPicture turns the time into an index.
 */
#pragma once

#include <fmt/core.h>

#include <algorithm>
#include <string>
#include <vector>

#include "engine/draw/picture.h"

namespace velomir {

// A film made of pictures, "<path>/1", "<path>/2" and so on.
class PictureClip {
 public:
  explicit PictureClip(const std::string& path, float picturesPerSecond = 30) : rate_(picturesPerSecond) {
    // The first missing number ends the film: with 1, 2 and 4 it has two pictures.
    while (Pictures::Has(PathOf(path, static_cast<int>(pictures_.size()) + 1))) {
      pictures_.push_back(Pictures::Get(PathOf(path, static_cast<int>(pictures_.size()) + 1)));
    }
  }

  bool isLooping = false;

  void Update(float seconds) { time_ += seconds; }
  void Rewind() { time_ = 0; }
  float GetDuration() const { return static_cast<float>(pictures_.size()) / rate_; }
  bool IsOver() const { return pictures_.empty() || (!isLooping && time_ >= GetDuration()); }
  // The last one stays when the film is over.
  Picture GetPicture() const {
    if (pictures_.empty()) return {};
    // With 10 pictures at 30 a second, 0.45 seconds give 13: index 3 when looping, otherwise 9.
    const std::size_t number = static_cast<std::size_t>(time_ * rate_), count = pictures_.size();
    return pictures_[isLooping ? number % count : std::min(number, count - 1)];
  }

 private:
  static std::string PathOf(const std::string& path, int number) {
    return fmt::format("{}/{}", path, number);
  }

  std::vector<Picture> pictures_;
  float rate_;
  float time_ = 0;
};

}  // namespace velomir
