#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/base/ref.h"

namespace velomir {

// A sound of the assets. It is read once and stays for the rest of the run.
class AudioClip : public Tracked {
 public:
  // From an asset path such as "Audio/RewardAudio". None, and one line in the log, when there is no such
  // sound.
  static Ref<AudioClip> Load(const std::string& assetPath);
  // For sounds that don't come with the game. None when the bytes are no sound.
  static Owned<AudioClip> FromBytes(const std::string& name, std::string bytes);

  // The last part of its path.
  const std::string& GetName() const { return name_; }
  float GetLength() const { return length_; }  // seconds
  // Too long to be kept in memory: it is read while it plays, one at a time.
  bool IsMusic() const { return length_ > 20; }
  // Ends it, and frees its samples until it is played again.
  void Unload() { decoded_.reset(); }

 private:
  friend class Speaker;
  AudioClip(std::filesystem::path file, float length)
      : name_(file.stem()), file_(std::move(file)), length_(length) {}

  std::string name_;
  std::filesystem::path file_;
  std::shared_ptr<const std::string> bytes_;  // when there is no file
  float length_;
  std::shared_ptr<void> decoded_;
};

}  // namespace velomir
