#pragma once

#include "app/base/events/dialogs.h"
#include "framework/core/app.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Keeps the game from being touched while it waits for an answer, and shows that after a moment. When the
// time is over, it goes away by itself and the request's action runs.
class GameLoadingUI : public Screen<GameLoadingBinding> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
  void OnClose() override;
  void RevealLoading();
  void OnTimeOver();

  Callback<> action_;
};

class GameLoadingUICtrl : public ScreenCtrl<GameLoadingUI> {
 public:
  void OpenUI(const Payload& wait) override;

 private:
  void AddListener() override;
  void OpenForTime(const Payload& wait) { Raise(UICtrlMsg::GameLoadingUI_Open, wait); }
  void OpenWithoutEnd() { OpenForTime(WaitTimeActionClass{}); }
};

// Only keeps touches away, for pages that lie above all screens.
class MaskUI : public Screen<MaskComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
};

struct MaskUICtrl : DialogCtrl<MaskUI, UICtrlMsg::MaskUI_Open, UICtrlMsg::MaskUI_Close> {};

}  // namespace velomir
