#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/protocol/preferences.h"
#include "framework/core/singleton.h"

namespace velomir {

enum class GameMode { Common = 1, Daily = 2, Multi = 3, ThirCards = 4 };

// The running round's figures, and what belongs together in the player's record.
class PlayerGameData : public Singleton<PlayerGameData> {
 public:
  std::shared_ptr<Preferences> prefs = std::make_shared<Preferences>();
  GameMode gameMode = GameMode::Common;
  int roundScore = 0;
  int roundMoves = 0;
  int roundTime = 0;
  int roundCoin = 0;
  int roundCounter = 0;  // seconds since the retry offer was put off

  void ResetRound() { roundScore = roundMoves = roundTime = roundCoin = roundCounter = 0; }
  // The first rounds of a player have deals of their own; none after the last of them.
  std::optional<std::vector<int>> NextFixedDeal();
};

}  // namespace velomir
