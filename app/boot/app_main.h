#pragma once

namespace velomir {

// Starts the program: once, and in tests as often as they like.
struct MainLauncher {
  static void Main();
};

// The game's own part of it: makes the application's object and enables it. The rest follows frame by frame.
struct AppMain {
  static void Main();
};

struct AppInfoRedirection {
  // Tells the framework who the game is.
  static void RedirectionStaticField();
};

}  // namespace velomir
