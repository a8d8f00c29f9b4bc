#pragma once

#include "app/base/events/round.h"
#include "app/game/table/game_play_define.h"
#include "framework/core/base_model.h"

namespace velomir {

// What a round's moves are worth: points, combos, diamonds. It counts the moves and the seconds, and takes
// points for time. The figures themselves are in PlayerGameData; every change of one is announced.
class GamePlayUIModel : public BaseModel {
 public:
  void Score(ScoreStep step);
  void PublishScore();
  void AddMoves(int count);
  bool IsNewBestScore() const;
  void TickSecond();
  void ResetPenaltyTicks() { penaltyTicks_ = 0; }

 private:
  void AddListener() override;
  void OnServerNewDays();

  // What a step earns, or costs: no detour of a card may raise the score.
  int TakePoints(const ScoreStep& step);
  int GetPoints(StepType kind) const;
  void AddScore(int points);
  int PayDiamonds(const ScoreStep& step);
  void CountCombo();
  void GiveComboReward();
  void OnComboWindowEnd() { comboCount_ = 0; }
  void OnComboCoolDownEnd() { isComboRewardReady_ = true; }

  int comboCount_ = 0;  // moves since the open combo began
  bool isComboRewardReady_ = true;
  int penaltyTicks_ = 0;  // seconds since points were taken
};

}  // namespace velomir
