#pragma once

#include "app/game/game_play_define.h"
#include "app/game/game_play_ui.h"

namespace velomir {

class GamePlayUIModel;

// Opens the card table when the game starts, hands on what its cards do, and ends the rounds.
class GamePlayUICtrl : public ScreenCtrl<GamePlayUI> {
 public:
  // The player's diamonds when the round began, to tell what it earned.
  int creditSnapshot = 0;

  void OpenUI(const Payload& args) override;
  void DisplayCombo(int count);

 private:
  void OnInit() override;
  void AddListener() override;

  void OnGameStart();
  void StartNewGame();
  void OnUpdateScore(const ScoreStep& step);
  void OnUpdateMove(int count);
  void OnUndoUpdateSet();
  void OnGameSuccess();
  void OnGameOver();

  Ref<GamePlayUIModel> model_;
};

}  // namespace velomir
