#pragma once

#include <cstdint>

#include "engine/draw/display_event.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"

namespace velomir {

// The root of the application. The game derives its own and builds everything up in `Enable`, on the first
// start and again on every restart inside the process.
class TApplication : public Component {
 public:
  // Whether the program has begun to end.
  static bool IsAppQuit();

  bool IsRestart = false;  // this isn't the first start
  int RestartCount = 0;
  bool IsAppFocus = true;
  bool IsAppPause = false;
  std::int64_t LastFocusFlaseTime = 0;  // server's clock when the focus was last lost, in seconds

  virtual void Init();
  virtual void Enable();
  // Tears everything down and enables it again, over two frames. One at a time.
  virtual void Restart();
  virtual void Quit();
  virtual void OnClickKeyCodeHome();
  virtual void OnClickKeyCodeEscape();

  void OnFocus(bool hasFocus) override;
  void OnPause(bool isPaused) override;
  void OnQuit() override;

 private:
  void CreateEnvironment();
  void CloseApp();
  void ClearAllObjects();
  static bool IsCanDestroyObj(const SceneObject& root);
  Routine OnRestart();
  void OnKey(const DisplayEvent& event);

  bool isRestarting_ = false;
};

}  // namespace velomir
