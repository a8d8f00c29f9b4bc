#pragma once

#include "framework/ui/base_ui.h"
#include "screens/G018_newGame.h"

namespace velomir {

// The menu of the card table: sound and music, a new deal, the rules, friends and feedback.
class GameControlUI : public Screen<NewGameComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;

  void OnSoundClick();
  void OnMusicClick();
  void ShowMusic();
  void OnFeedbackClick();
  void OnLinkClick();
  void OnPlayAgainClick();
  void PlayAgain();
};

class GameControlUICtrl : public ScreenCtrl<GameControlUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
