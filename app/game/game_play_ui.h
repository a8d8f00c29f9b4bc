#pragma once

#include "framework/core/timer_mgr.h"
#include "framework/ui/base_ui.h"
#include "screens/G003_playInterface.h"

namespace velomir {

// Lies over the card table: the round's figures and clock, the props, and the ways to all other screens.
class GamePlayUI : public Screen<PlayInterfaceCom> {
 public:
  void StopClock();
  void DisplayCombo(int count);
  void ShowProps();

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& args) override;
  void OnClose() override;

  void OnUpdateScore(int score);
  void OnUpdateTime(int seconds);
  void OnUpdateMove(int moves);
  void OnRocket();
  void OnMagicCount();
  void OnPlayMode();
  void OnMagicTip(bool isWorking);
  void OnClockTick();
  void HideCombo();

  template<class Event>
  void Lead(UiObject& button, const char* note, Event event);
  void OnHintsClick();
  void OnUndoClick();
  void OnMagicClick();

  Ref<TimerInfo> clockTimer_;
};

}  // namespace velomir
