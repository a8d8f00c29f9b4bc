#pragma once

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
  // When the next step begins.
  void StopLooking() { solver_.reset(); }
  void Forget();
  // True in the frame in which the round has turned out to be lost.
  bool IsFound();

 private:
  // What only ever grows while a round gets on.
  struct Progress {
    int cardsOutOfStock = 0, cardsFaceUp = 0, cardsOnFoundations = 0;
    bool operator==(const Progress&) const = default;
  };

  Layout TakeLayout() const;
  bool HasPassedInVain(const Layout& layout);

  const GamePlayWorld& world_;
  std::optional<Progress> lastPass_;
  std::optional<Solver> solver_;
  int examined_ = 0;
};

}  // namespace velomir
