#pragma once

#include "framework/ui/base_ui.h"
#include "screens/G005_howToPlay.h"

namespace velomir {

// How to play, in pages to leaf through.
class RulesUI : public Screen<RulesComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnListScroll();
  // To the page after this one.
  void LeafOn(int page);
};

class RulesUICtrl : public ScreenCtrl<RulesUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
