#pragma once

#include <vector>

#include "app/base/events/dialogs.h"
#include "framework/core/app.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Keeps the game from being touched while somebody waits for an answer, and shows that after a moment. Each
// wait is ended by whoever began it, or is over when its time is; then its action runs. The screen goes with
// the last one.
class GameLoadingUI : public Screen<GameLoadingBinding> {
 public:
  void Wait(const Payload& wait);
  void End(const Callback<>& action);

 private:
  struct Waiting {
    Callback<> action;
    double end;
  };

  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& wait) override;
  void Update() override;
  void OnClose() override;
  void RevealLoading();

  std::vector<Waiting> waits_;
};

class GameLoadingUICtrl : public ScreenCtrl<GameLoadingUI> {
 public:
  void OpenUI(const Payload& wait) override;
  // Ends the wait for this action, or all without one.
  void CloseUI(const Payload& action) override;

 private:
  void AddListener() override;
  void OpenWithoutEnd() { OpenUI(WaitTimeActionClass{}); }
};

// Only keeps touches away, for pages that lie above all screens.
class MaskUI : public Screen<MaskComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
};

struct MaskUICtrl : DialogCtrl<MaskUI, UICtrlMsg::MaskUI_Open, UICtrlMsg::MaskUI_Close> {};

}  // namespace velomir
