#pragma once

#include "app/base/events/settings.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// The player's code, above everything: whoever sends us a picture has said it.
class WaterMaskUI : public Screen<WaterMaskBinding> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
};

class WaterMaskUICtrl
    : public DialogCtrl<WaterMaskUI, UICtrlMsg::WaterMaskUI_Open, UICtrlMsg::WaterMaskUI_Close> {
 private:
  void AddListener() override;
};

}  // namespace velomir
