#include "app/game/table/outlook.h"

#include <numeric>
#include <tuple>

namespace velomir {
namespace {

constexpr std::uint64_t kSuit = (1 << 13) - 1;
constexpr std::uint64_t kAces = 1 | 1ull << 13 | 1ull << 26 | 1ull << 39;
constexpr std::uint64_t kKings = kAces << 12;

constexpr std::uint64_t Bit(CardId card) {
  return std::uint64_t{1} << card;
}

// Those that fit on one of the cards.
constexpr std::uint64_t FittingOn(std::uint64_t cards) {
  const std::uint64_t lower = (cards & ~kAces) >> 1;
  const std::uint64_t onBlack = (lower | lower >> 39) & kSuit, onRed = (lower >> 13 | lower >> 26) & kSuit;
  return onRed | onBlack << 13 | onBlack << 26 | onRed << 39;
}

// The other card of the same value and colour.
constexpr CardId TwinOf(CardId card) {
  return (3 - SuitOf(card)) * 13 + card % 13;
}

}  // namespace

Outlook::Outlook(const Layout& layout) : layout_(layout) {
  layout.ForEachTurned([&](CardId card, int) { turned_ |= Bit(card); });
  for (int suit = 0; suit < 4; ++suit) up_ |= (Bit(layout.foundations[suit]) - 1) << 13 * suit;
  for (int i = 0; i < 7; ++i) {
    const Layout::Column& column = layout.columns[i];
    hidden_[i] = column.faceDown;
    column.size > 0 ? open_ |= Bit(column.Top()) : kings_ = kKings;
  }
}

bool Outlook::CanBeWon() {
  const Set onFoundations = up_;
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
  for (Set next = 0; (next = ((up_ & ~kKings) << 1 | kAces) & ~up_ & (open_ | turned_));) up_ |= next;
}

// Each card that leaves the stock lets others come to the top that lay one place further.
void Outlook::TurnStock() {
  const auto leaves = [&](int i) { return (turned_ & (fitting_ | up_) & Bit(layout_.talon[i])) != 0; };
  int left = 0;
  for (int i = 0; i < layout_.talonSize; ++i) {
    if ((i + 1) % layout_.draw <= left) turned_ |= Bit(layout_.talon[i]);
    left += leaves(i);
  }
  bool isLast = true, isBelow = false;
  for (int i = layout_.talonSize - 1; i >= 0; --i) {
    if (isLast || isBelow) turned_ |= Bit(layout_.talon[i]);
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
      open_ |= Bit(cards.cards[i - 1]);
      if (i == hidden) --hidden;
    }
  }
}

bool Outlook::CanLeave(int column, int index) const {
  const Layout::Column& cards = layout_.columns[column];
  const CardId card = cards.cards[index];
  if (up_ & Bit(card)) return true;
  // One that lies on a card that it fits needs the other of the kind.
  return index > cards.faceDown ? open_ & Bit(TwinOf(cards.cards[index - 1])) : fitting_ & Bit(card);
}

}  // namespace velomir
