#pragma once

#include "app/base/events/dialogs.h"
#include "framework/ui/base_ui.h"
#include "screens/C505_tips.h"

namespace velomir {

// A short text over everything, which goes away by itself:
//   App::ShowTipsUI("Saved");
class TipsUI : public Screen<TipsCom> {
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

}  // namespace velomir
