#pragma once

#include "app/base/events/settings.h"
#include "framework/ui/base_ui.h"
#include "screens/G005_howToPlay.h"

namespace velomir {

// How to play, in pages to leaf through.
class RulesUI : public Dialog<RulesComponent, UILayerType::System> {
 private:
  void OnBind() override;
  void OnListScroll();
  // To the page after this one.
  void LeafOn(int page);
};

struct RulesUICtrl : DialogCtrl<RulesUI, UICtrlMsg_Logic::Ctrl_RulesOpen, UICtrlMsg_Logic::Ctrl_RulesClose> {
};

}  // namespace velomir
