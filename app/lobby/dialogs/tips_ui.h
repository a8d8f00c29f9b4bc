#pragma once

#include "app/base/events/dialogs.h"
#include "app/lobby/dialogs/queued_screen_ctrl.h"
#include "framework/ui/base_ui.h"
#include "screens/C505_tips.h"

namespace velomir {

// A short text over everything, which goes away by itself once it could be read:
//   App::ShowTipsUI("Saved");
class TipsUI : public Screen<TipsComponent> {
 public:
  const std::string& GetText() const { return Com().text->GetText(); }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
  void Update() override;

  bool hasCome_ = false;  // beneath a question it would lie half hidden in the dark
  float timeLeft_ = 0;    // to read it, in seconds
};

// Tips wait for each other, the latest for the shortest time: it may answer a tap, and others only tell news.
// What is shown or waits already isn't said again.
class TipsUICtrl : public QueuedScreenCtrl<TipsUI> {
 public:
  void OpenUI(const Payload& args) override;
  // With a text, only that one goes: it is over, said or not.
  void CloseUI(const Payload& args) override;

 private:
  void AddListener() override;
  void OpenTip(const Payload& text) { Raise(UICtrlMsg::C_OpenTipsUI, text); }
};

}  // namespace velomir
