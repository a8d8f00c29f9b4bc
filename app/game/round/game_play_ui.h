#pragma once

#include <array>

#include "app/game/table/game_play_define.h"
#include "app/session/reward_requests.h"
#include "framework/core/timer_mgr.h"
#include "framework/ui/base_ui.h"
#include "screens/G003_playInterface.h"

namespace velomir {

// Lies over the card table: the round's figures and clock, the props, and the ways to all other screens.
class GamePlayUI : public Screen<PlayInterfaceCom> {
 public:
  void StopClock();
  void DisplayCombo(int count);
  void RefreshView();
  // The next milestones by their wins and how much of the way to the last of them is done.
  void ShowProgress(const std::array<int, 4>& winCounts, float share);
  void ShowMilestones(bool isOn);

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { RefreshView(); }
  void Update() override;
  void Refresh() override;
  void OnClose() override;

  void OnUpdateScore(int score);
  void OnUpdateTime(int seconds);
  void OnUpdateMove(int moves);
  void OnRocket();
  void OnMagicCount();
  void OnPlayMode();
  void ShowChallenge();
  void OnMagicTip(bool isWorking);
  void OnDiamondAnimation(const DiamondFlight& flight);
  void OnClockTick();
  void HideCombo();

  // For the log.
  void Note(UiObject& button, const char* note);
  void OnHintsClick();
  void OnUndoClick();
  void OnMagicClick();
  void OnRocketClick();

  // What needs a table at rest. Asked for earlier, it is done as soon as the cards lie still.
  using Wish = void (GamePlayUI::*)();
  void Want(Wish wish);
  void Hint();
  void Undo();
  void OfferRocket();

  Ref<TimerInfo> clockTimer_;
  Wish wish_ = nullptr;
};

}  // namespace velomir
