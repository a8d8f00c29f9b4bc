#pragma once

#include "app/base/events/settings.h"
#include "framework/ui/base_ui.h"
#include "screens/G011_creer.h"

namespace velomir {

// The settings: the player, sound and music, and the ways to what is read or set once in a while.
class CareerUI : public Dialog<CareerComponent> {
 private:
  void OnBind() override;
  void Refresh() override;

  void OnSignInClick();
  void OnMobileClick();
  void OnSoundChange();
  void OnMusicChange();
  void OnFeedbackClick();
  void OnBalanceClick();
};

class CareerUICtrl
    : public DialogCtrl<CareerUI, UICtrlMsg_Logic::Ctrl_CareerOpen, UICtrlMsg_Logic::Ctrl_CareerClose> {
 private:
  void AddListener() override;
};

}  // namespace velomir
