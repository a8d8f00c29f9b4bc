#pragma once

#include "app/game/round/game_play_ui.h"
#include "app/game/table/game_play_define.h"
#include "engine/time/routine.h"

namespace velomir {

class GamePlayUIModel;

// Opens the card table when the game starts, hands on what its cards do, and ends the rounds.
class GamePlayUICtrl : public ScreenCtrl<GamePlayUI> {
 public:
  int creditSnapshot = 0;  // of diamonds, when the round began

  void OpenUI(const Payload& args) override;
  void CloseUI(const Payload& args) override;
  void DisplayCombo(int count);

 private:
  void OnInit() override;
  void AddListener() override;

  void OnGameStart();
  void StartNewGame();
  void OnDailyChallengeStart();
  void OnPlayMode();

  void OnUpdateScore(const ScoreStep& step);
  void OnUpdateMove(int count);
  void OnUndoUpdateSet();
  void OnUseMagic();

  void OnRoundWon();
  void OnGameSuccess();
  Routine ShowResults(bool isNewBest);
  void AddWinsOffers();
  void OnCashCounted(const ChangeValue<int>& today);
  void OnGameOver();

  void OnInfoUpdated();
  void OnRelogin();
  void OnGiftSwitchChange();
  void ShowCashLayer();

  Ref<GamePlayUIModel> model_;
  bool isFirstRound_ = false;
};

}  // namespace velomir
