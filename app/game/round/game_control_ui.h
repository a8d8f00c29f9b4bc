#pragma once

#include "app/base/events/round.h"
#include "framework/ui/base_ui.h"
#include "screens/G018_newGame.h"

namespace velomir {

// The menu of the card table: sound and music, a new deal, the rules, friends and feedback.
class GameControlUI : public Dialog<NewGameComponent> {
 private:
  void OnBind() override;

  void OnSoundClick();
  void OnMusicClick();
  void ShowWhatIsOff();
  void OnFeedbackClick();
  void OnLinkClick();
  void OnPlayAgainClick();
};

class GameControlUICtrl : public DialogCtrl<GameControlUI, UICtrlMsg_Logic::Ctrl_GameModeOpen,
                                            UICtrlMsg_Logic::Ctrl_GameModeClose> {
 private:
  void AddListener() override;
};

}  // namespace velomir
