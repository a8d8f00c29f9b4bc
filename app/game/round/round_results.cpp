#include "app/game/round/round_results.h"

#include <algorithm>

#include "app/session/player_game_data.h"
#include "app/session/task_progress_data.h"

namespace velomir {
namespace {

constexpr int kGoodScore = 2200;

PlayerGameData& Played() {
  return *PlayerGameData::Instance();
}

RoundStatistics& GetStatistics() {
  return Played().gameMode == GameMode::ThirCards ? Played().prefs->exStatistic : Played().prefs->statistic;
}

void KeepLowest(int& best, int value) {
  if (best == 0 || best > value) best = value;
}

}  // namespace

void RoundResults::RecordRoundResult(bool isWon) {
  CountRound(isWon);
  RecordFigures(isWon);
}

void RoundResults::CountRound(bool isWon) {
  RoundStatistics& statistics = GetStatistics();
  ++(isWon ? statistics.wonCount : statistics.failedCount);
  ++statistics.playedCount;
  statistics.winRate = static_cast<float>(statistics.wonCount) / static_cast<float>(statistics.playedCount);
  const bool isCommon = Played().gameMode == GameMode::Common || Played().gameMode == GameMode::ThirCards;
  if (isWon && isCommon) TaskProgressData::Instance()->AddCounter("Win_N_Times_in_Common_Mode", 1);
}

void RoundResults::RecordFigures(bool isWon) {
  const int score = Played().roundScore;
  if (isWon) {
    KeepLowest(GetStatistics().fastestTime, Played().roundTime);
    KeepLowest(GetStatistics().fewestMoves, Played().roundMoves);
  }
  Played().prefs->max_score = std::max(Played().prefs->max_score, double(score));
  TaskProgressData::Instance()->SetCounter("Top_Score_Reaches_N",
                                           static_cast<int>(Played().prefs->max_score));
  TaskProgressData::Instance()->RaiseCounter("Reach_Top_Score_N", score);
  if (score > kGoodScore) TaskProgressData::Instance()->AddCounter("Score_Reach_2200_Points_N_Times", 1);
  Played().ReportPlayerLevel();
}

}  // namespace velomir
