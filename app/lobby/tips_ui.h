#pragma once

#include "app/boot/events.h"
#include "framework/ui/base_ui.h"
#include "screens/C505_tips.h"

namespace velomir {

// A short text over everything, which goes away by itself:
//   Raise(UICtrlMsg::C_OpenTipsUI, "Saved");
class TipsUI : public Screen<TipsComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
};

// One tip at a time: what comes while another one is shown is dropped.
class TipsUICtrl : public ScreenCtrl<TipsUI> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
};

// For buttons: raises an event, or says in a tip that its feature comes later while nobody answers to it.
template<class Event>
void OpenFeature(Event event, Payload args = {}) {
  if (HasListener(event)) {
    Raise(event, std::move(args));
  } else {
    Raise(UICtrlMsg::C_OpenTipsUI, "This comes with a later version");
  }
}

}  // namespace velomir
