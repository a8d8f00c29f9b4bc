#pragma once

#include <deque>
#include <optional>

#include "app/game/table/solver.h"

namespace velomir {

class GamePlayWorld;

// Finds out when a round can't be won any more. Only a table that looks hopeless is examined: nothing useful
// can be done, or a whole pass through the stock has changed nothing. Then a search for a way to win decides,
// a little in each frame; undecided means not lost.
class DeadEnd {
 public:
  explicit DeadEnd(const GamePlayWorld& world) : world_(world) {}

  // After each step, when the table rests.
  void Look();
  // After what no rule allows, such as an undo or the wand, and for a new round.
  void Forget();
  // True in the frame in which the round has turned out to be lost.
  bool IsFound();

  // Nothing useful can be done, or a whole pass through the stock has changed nothing.
  bool IsStuck() const { return isStuck_; }
  // Then, for the hints: the next step of a way to win, a tap on the stock or a move of cards. None when no
  // way is found at once.
  const Move* FindWayOut();

 private:
  // What only ever grows while a round gets on.
  struct Progress {
    int cardsOutOfStock = 0, cardsFaceUp = 0, cardsOnFoundations = 0;
    bool operator==(const Progress&) const = default;
  };

  Layout TakeLayout() const;
  static Progress Measure(const Layout& layout);
  bool IsOnWayOut(const Layout& layout);
  bool CanGetOn() const;
  void KeepWayOut(const std::vector<Move>& moves);
  void BeginSearch();
  void StopSearch();

  const GamePlayWorld& world_;
  std::optional<Progress> lastPass_;  // when the waste was last taken back
  std::optional<Progress> inVain_;    // when a whole pass had changed nothing
  bool isStuck_ = false;

  // The search goes on while the player does: what is lost where it began is lost for good.
  std::optional<Solver> solver_;
  std::optional<Progress> searched_;
  int examined_ = 0;

  Layout last_;  // the table after the last step
  std::deque<Move> wayOut_;
};

}  // namespace velomir
