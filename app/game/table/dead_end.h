#pragma once

#include <deque>
#include <optional>

#include "app/game/table/solver.h"

namespace velomir {

class GamePlayWorld;
struct SaveStepModel;

// Finds out whether a round can still be won. Only a table that looks hopeless is examined: nothing useful
// can be done, or steps or a whole pass through the stock have changed nothing. Then a search for a way to
// win decides, a little in each frame; undecided means not lost.
class DeadEnd {
 public:
  explicit DeadEnd(const GamePlayWorld& world) : world_(world) {}

  // After each step, when the table rests, and before a hint.
  void Look();
  // After what no rule allows, such as an undo or the wand, and for a new round.
  void Forget();
  // In every frame.
  void Search();
  // The table has turned out to be lost, and the player hasn't been told since the last step.
  bool IsNews() const { return isNews_ && !IsSearching(); }
  void SetTold() { isNews_ = false; }
  // And whether taking moves back can't help, because there was no way to win from the beginning.
  bool IsDealLost() const { return isDealLost_; }

  // --- For the hints.
  // Where nothing useful lies open, a short search may know what to do.
  void LookAhead();
  bool IsSearching() const { return solver_.has_value(); }
  // Something useful can be done, perhaps with a card that the stock still hides.
  bool CanGetOn() const;
  // The next step of a way to win, a tap on the stock or a move of cards. None unless one had to be searched
  // for.
  const Move* GetWayOut() const { return wayOut_.empty() ? nullptr : &wayOut_.front(); }

 private:
  // What only ever grows while a round gets on.
  struct Progress {
    int cardsOutOfStock = 0, cardsFaceUp = 0, cardsOnFoundations = 0;
    bool operator==(const Progress&) const = default;
  };

  Layout ToLayout(const SaveStepModel& table) const;
  static Progress Measure(const Layout& layout);
  bool IsOnWayOut(const Layout& before);
  void BeginSearch(int positions);
  void EndSearch(Solver::Answer answer);
  void ExamineDeal();
  void KeepWayOut(const std::vector<Move>& moves);

  const GamePlayWorld& world_;
  Layout last_;                        // the table after the last step
  std::optional<Progress> lastPass_;   // when the waste was last empty
  std::optional<Progress> inVain_;     // when it was so twice and nothing had changed
  std::optional<Progress> undecided_;  // when a search was given up

  // The search goes on while the player does: what is lost where it began is lost for good.
  std::optional<Solver> solver_;
  int examined_ = 0, limit_ = 0;  // positions
  bool isLost_ = false, isDealLost_ = false;
  bool isNews_ = false;
  std::deque<Move> wayOut_;
};

}  // namespace velomir
