#pragma once

#include "app/game/game_play_define.h"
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
  void RecordRound(bool isWon);
  void StartDailyChallenge();
  void TickSecond();
  void ResetPenaltyTicks() { penaltyTicks_ = 0; }

 private:
  void AddListener() override;
  void OnServerNewDays();

  int GetPoints(StepType kind) const;
  void AddScore(int points);
  void CountCombo();
  void OnComboWindowEnd() { comboCount_ = 0; }

  int comboCount_ = 0;    // moves since the open combo began
  int penaltyTicks_ = 0;  // seconds since points were taken
};

}  // namespace velomir
