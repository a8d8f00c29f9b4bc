#include "app/game/table/outlook.h"

#include <numeric>
#include <tuple>

namespace velomir {
namespace {

// The other card of the same value and colour.
constexpr CardId TwinOf(CardId card) {
  return (3 - SuitOf(card)) * 13 + card % 13;
}

}  // namespace

Outlook::Outlook(const Layout& layout) : layout_(layout) {
  layout.ForEachTurned([&](CardId card, int) { turned_ |= SetOf(card); });
  for (int suit = 0; suit < 4; ++suit) up_ |= ((CardSet{1} << layout.foundations[suit]) - 1) << 13 * suit;
  for (int i = 0; i < 7; ++i) {
    const Layout::Column& column = layout.columns[i];
    hidden_[i] = column.faceDown;
    column.size > 0 ? open_ |= SetOf(column.Top()) : kings_ = kKings;
  }
}

bool Outlook::CanBeWon() {
  const CardSet onFoundations = up_;
  const auto getState = [&] { return std::tuple(turned_, open_, up_, kings_, hidden_); };
  while (std::accumulate(hidden_.begin(), hidden_.end(), 0) > 0) {
    const auto before = getState();
    fitting_ = FittingOn(open_) | kings_;
    open_ |= (turned_ | onFoundations) & fitting_;
    FillFoundations();
    TurnStock();
    for (int i = 0; i < 7; ++i) ClearColumn(i);
    if (getState() == before) return false;
  }
  return true;
}

void Outlook::FillFoundations() {
  for (CardSet next = 0; (next = ((up_ & ~kKings) << 1 | kAces) & ~up_ & (open_ | turned_));) up_ |= next;
}

// Each card that leaves the stock lets others come to the top that lay one place further.
void Outlook::TurnStock() {
  const auto leaves = [&](int i) { return (turned_ & (fitting_ | up_) & SetOf(layout_.talon[i])) != 0; };
  int left = 0;
  for (int i = 0; i < layout_.talonSize; ++i) {
    if ((i + 1) % layout_.draw <= left) turned_ |= SetOf(layout_.talon[i]);
    left += leaves(i);
  }
  bool isLast = true, isBelow = false;
  for (int i = layout_.talonSize - 1; i >= 0; --i) {
    if (isLast || isBelow) turned_ |= SetOf(layout_.talon[i]);
    isBelow = leaves(i);
    isLast &= isBelow;
  }
}

void Outlook::ClearColumn(int column) {
  const Layout::Column& cards = layout_.columns[column];
  int& hidden = hidden_[column];
  for (int i = cards.size - 1; i >= hidden; --i) {
    if (!CanLeave(column, i)) continue;
    if (i == 0) {
      kings_ = kKings;
    } else {
      open_ |= SetOf(cards.cards[i - 1]);
      if (i == hidden) --hidden;
    }
  }
}

bool Outlook::CanLeave(int column, int index) const {
  const Layout::Column& cards = layout_.columns[column];
  const CardId card = cards.cards[index];
  if (up_ & SetOf(card)) return true;
  // One that lies on a card that it fits needs the other of the kind.
  return index > cards.faceDown ? open_ & SetOf(TwinOf(cards.cards[index - 1])) : fitting_ & SetOf(card);
}

}  // namespace velomir
