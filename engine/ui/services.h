#pragma once

#include <string>

#include "engine/base/callback.h"
#include "engine/base/global.h"

namespace velomir {

class UiLoader;

// What designed screens need of the game. It sets them at start-up; without them screens are silent and show
// no pictures from the web.
struct UiServices {
  static UiServices& Get() { return Globals::Get<UiServices>(); }

  Callback<const std::string&> playSound;
  // Of the screens' own sounds, such as clicks.
  float soundVolume = 1;
  // Fetches a picture and gives it to the loader, if that still wants it: loader.SetPictureOf(url, picture).
  Callback<UiLoader&, const std::string&> loadPicture;
  // Hears of each package before its first item is read, and may bring others than the game's own:
  // UiItems::AddPackage(package, designs).
  Callback<const std::string&> addPackage;
};

}  // namespace velomir
