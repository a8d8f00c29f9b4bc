#pragma once

namespace velomir {

// What stays of a round in the player's statistics and tasks.
struct RoundResults {
  static void RecordRoundResult(bool isWon);
  // Won or lost, as soon as it is decided.
  static void CountRound(bool isWon);
  // Once its last card lies.
  static void RecordFigures(bool isWon);
};

}  // namespace velomir
