#pragma once

#include <SDL.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/base/global.h"
#include "engine/base/math.h"
#include "engine/draw/gpu.h"

namespace velomir {

// The window as SDL sees it, for the files of this folder. Nobody else includes this.
struct Device {
  SDL_Window* window = nullptr;
  int number = 0;            // counts the windows of this run
  std::shared_ptr<Gpu> gpu;  // textures ask whether theirs is still there
  std::string error;
  std::string clipboard;  // of a game without a window

  Vec2 size{720, 1280};
  float left = 0, top = 0, right = 0, bottom = 0;  // margins
  std::vector<SDL_FingerID> fingers;               // an empty place has the number 0
  double frameLength = 0;                          // seconds
  double nextFrame = 0;

  static Device& Get() { return Globals::Get<Device>(); }
  ~Device() { Close(); }
  void Close();
};

}  // namespace velomir
