#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/session/preferences_mgr.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

enum class GameMode { Common = 1, Daily = 2, Multi = 3, ThirCards = 4 };

// How far the round on the table is.
enum class RoundState {
  Dealt,   // and no card has been moved
  Played,  // until it is won or given up
  Won,     // for good: its last cards come in by themselves, and its results follow
  Over     // its results have come
};

// The running round, and the props that help in it with their cool-downs.
class PlayerGameData : public Singleton<PlayerGameData> {
 public:
  PrefsLink prefs;

  GameMode gameMode = GameMode::Common;
  int roundScore = 0;
  int roundMoves = 0;
  int roundTime = 0;  // seconds of play
  // By card: what it has earned on its foundation. Who takes it back pays that, and gets it again with the
  // card.
  std::map<int, int> roundStakes;
  int cashCovers = 0;                // on its hidden cards: promised, if these are turned up
  int roundCounter = 0;              // seconds since the retry offer was put off
  std::optional<GameMode> nextMode;  // of the round after this one, if somebody has chosen it

  // Whenever the main scene opens: fills what a new player's record leaves empty and starts the clock that
  // all cool-downs and trials run by.
  void Init();
  void EnsureStarterMagic();
  void ResetRound();
  // Whoever wants to go on with the round, or to deal another, asks here.
  RoundState GetRoundState() const;
  // The win counts from now on, whatever the player does while the last cards come in.
  void WinRound();
  void EndRound();
  // Deals one. It waits while the results of a won round are still to come, and follows them.
  void StartRound(GameMode mode);
  // To the card table, where whatever lies on it goes on.
  void GoToTable();
  // Of the same kind, but an ordinary one after a won challenge.
  void StartNextRound();
  void ResetDailyCounters();
  // The first rounds of a player have deals of their own; none after the last of them.
  std::optional<std::vector<int>> NextFixedDeal();
  int GetDrawCount() const { return gameMode == GameMode::ThirCards ? 3 : 1; }
  void ReportPlayerLevel() const;
  // Another screen lies over the table, or the phone shows another app: nobody plays. Clock and rocket stand
  // still.
  static bool IsTableCovered();

  // --- Props. Cool-downs end by the server's clock.
  bool HasMagic() const { return prefs->magicCount > 0; }
  bool IsMagicCooledDown() const { return prefs->magicColdDuration < 1; }
  void AddMagic(int count);
  void AddOneMagic() { AddMagic(1); }
  void UseMagic() { AddMagic(-1); }
  // What it makes of the points of a move.
  static constexpr int kRocketFactor = 3;
  bool IsRocketActive() const { return prefs->rocketDuration > 0; }
  // 0 for the usual time.
  void AddRocketTime(int seconds);
  // The first undo of a cycle is free; for the others a screen offers a video.
  void RequestUndo();
  // Plays an undo. The last one of a cycle starts the cool-down.
  void CountUndo();
  void CountSpin();

 private:
  void OnSecond();
  void EnsureDefaults();
  void TickRocket();
  void TickUndoCooldown();
  void TickSpinCooldown();
  void TickBalloon();

  RoundState end_ = RoundState::Dealt;  // Won or Over, when the round has come to that
  Ref<TimerInfo> secondTimer_;
  int balloonTicks_ = 0;
};

}  // namespace velomir
