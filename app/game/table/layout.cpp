#include "app/game/table/layout.h"

#include <algorithm>

namespace velomir {

Layout Layout::Deal(std::span<const CardId, 52> deck, int draw) {
  Layout result;
  std::size_t next = 0;
  for (int i = 0; i < 7; ++i) {
    for (int row = 0; row <= i; ++row) result.columns[i].Add(deck[next++]);
    result.columns[i].faceDown = i;
  }
  std::reverse_copy(deck.begin() + next, deck.end(), result.talon.begin());
  result.talonSize = 24;
  result.draw = draw;
  return result;
}

bool Layout::Column::operator==(const Column& other) const {
  return faceDown == other.faceDown && std::ranges::equal(All(), other.All());
}

bool Layout::operator==(const Layout& other) const {
  const auto cards = [](const Layout& layout) { return std::span(layout.talon).first(layout.talonSize); };
  return columns == other.columns && foundations == other.foundations && turned == other.turned &&
         draw == other.draw && std::ranges::equal(cards(*this), cards(other));
}

bool Layout::IsWon() const {
  return std::all_of(columns.begin(), columns.end(),
                     [](const Column& column) { return column.faceDown == 0; });
}

void Layout::Tap() {
  turned = turned == talonSize ? 0 : std::min(turned + draw, +talonSize);
}

bool Layout::CanLieOn(CardId card, int column) const {
  const Column& target = columns[column];
  return target.size == 0 ? ValueOf(card) == 13 : Fits(card, target.Top());
}

bool Layout::IsLegal(Move move) const {
  if (move.taps > 0) {
    Layout after = *this;
    for (int i = 0; i < move.taps; ++i) after.Tap();
    return after.IsLegal({0, move.from, move.to, move.cards});
  }
  if (move.cards == 0) return true;
  if (move.from == move.to || move.from >= kFoundation + 4 || move.to >= kFoundation + 4) return false;

  CardId card;
  if (move.from == kWaste) {
    if (turned == 0 || move.cards != 1) return false;
    card = talon[turned - 1];
  } else if (move.from >= kFoundation) {
    const int suit = move.from - kFoundation;
    if (foundations[suit] == 0 || move.cards != 1) return false;
    card = suit * 13 + foundations[suit] - 1;
  } else {
    const Column& column = columns[move.from];
    if (move.cards > column.size - column.faceDown) return false;
    card = column.cards[column.size - move.cards];
  }

  if (move.to == kWaste) return false;
  if (move.to < kWaste) return CanLieOn(card, move.to);
  return move.cards == 1 && move.to == kFoundation + SuitOf(card) && CanGoUp(card);
}

void Layout::Apply(Move move) {
  for (int i = 0; i < move.taps; ++i) Tap();
  if (move.cards == 0) return;

  std::array<CardId, 13> cards;
  if (move.from == kWaste) {
    cards[0] = talon[--turned];
    std::copy(talon.begin() + turned + 1, talon.begin() + talonSize, talon.begin() + turned);
    --talonSize;
  } else if (move.from >= kFoundation) {
    const int suit = move.from - kFoundation;
    cards[0] = suit * 13 + --foundations[suit];
  } else {
    Column& column = columns[move.from];
    column.size -= move.cards;
    std::copy_n(column.cards.begin() + column.size, move.cards, cards.begin());
    if (column.size > 0 && column.faceDown == column.size) --column.faceDown;
  }

  if (move.to >= kFoundation) {
    ++foundations[move.to - kFoundation];
  } else {
    for (int i = 0; i < move.cards; ++i) columns[move.to].Add(cards[i]);
  }
}

}  // namespace velomir
