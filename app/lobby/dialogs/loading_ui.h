#pragma once

#include "framework/ui/base_ui.h"
#include "screens/CS608_loading.h"

namespace velomir {

// Covers the game while it starts, and says what it is waiting for.
class LoadingUI : public Screen<LoadingCom> {
 public:
  void SetProgress(int percent);
  void SetInfo(const std::string& sentence);

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
  void ShowProgress(float percent);
  void WriteServerTag();
};

// Opens and closes it on request. When the player's record can't be read, or the server's settings lead to no
// login in time, it asks for the reconnect screen.
class LoadingUICtrl : public ScreenCtrl<LoadingUI> {
 private:
  void AddListener() override;
  void OnSetLoadingProgress(int percent);
  void OnInfo(const std::string& sentence);
  void OnConnectionChange();
  void OnConfigRequestStart();
  void OnLoginSucceed();
  void RequestReconnect();
};

}  // namespace velomir
