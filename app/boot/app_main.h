#pragma once

namespace velomir {

// Starts the application: on the first start, and in tests as often as they like.
struct AppMain {
  // Tells the framework who the game is, makes the application's object and enables it. The rest follows
  // frame by frame.
  static void Main();
  // The first half of it: without the application.
  static void Prepare();
};

}  // namespace velomir
