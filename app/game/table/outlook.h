#pragma once

#include "app/game/table/layout.h"

namespace velomir {

// What could come of a table if cards that have once come free stayed free, and places open. More can be done
// then than in a real round, so who can't win here can't win at all: a quick answer for most hopeless tables.
class Outlook {
 public:
  explicit Outlook(const Layout& layout);
  bool CanBeWon();

 private:
  void TurnStock();
  void FillFoundations();
  void ClearColumn(int column);
  // Whether a card of a column can go from the one that it lies on.
  bool CanLeave(int column, int index) const;

  const Layout& layout_;
  CardSet turned_ = 0;           // comes to the top of the waste
  CardSet open_ = 0;             // lies uncovered in a column
  CardSet fitting_ = 0;          // fits on one of these or on an empty column
  CardSet up_ = 0;               // comes to its foundation, or lies there
  CardSet kings_ = 0;            // that have an empty column
  std::array<int, 7> hidden_{};  // cards of each column that stay face down
};

}  // namespace velomir
