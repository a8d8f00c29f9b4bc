#pragma once

namespace velomir {

// Brings the program up: what the framework needs first, and then the game's own main function.
class EngineLauncher {
 public:
  // Before `Init`.
  static void SetEnterAppMainFunc(void (*enterAppMainFunc)());
  static void Init();

  // --- Its steps: both, and each alone.
  static void StartLauncher();
  static void ParseAppInfo();
  static void EnterAppMain();
};

}  // namespace velomir
