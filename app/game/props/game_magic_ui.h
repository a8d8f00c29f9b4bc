#pragma once

#include "app/base/events/props.h"
#include "framework/ui/base_ui.h"
#include "screens/G022_turnCard.h"

namespace velomir {

// Offers a magic wand for a video to players who have none.
class GameMagicUI : public Dialog<TurnCardBinding> {
 private:
  void OnBind() override;
  void OnFreeClick();
};

class GameMagicUICtrl
    : public DialogCtrl<GameMagicUI, UICtrlMsg_Logic::Ctrl_MagicOpen, UICtrlMsg_Logic::Ctrl_MagicClose> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  void PayWand();
  void UseWand();
};

}  // namespace velomir
