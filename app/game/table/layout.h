#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace velomir {

// A card by its number, 0 to 51: clubs, diamonds, hearts and spades, each from the Ace to the King.
using CardId = std::uint8_t;

constexpr int SuitOf(CardId card) {
  return card / 13;
}
constexpr int ValueOf(CardId card) {
  return card % 13 + 1;
}
constexpr bool IsRed(CardId card) {
  return SuitOf(card) == 1 || SuitOf(card) == 2;
}
// Whether a column takes the card on top of the other one.
constexpr bool Fits(CardId card, CardId below) {
  return IsRed(card) != IsRed(below) && ValueOf(card) + 1 == ValueOf(below);
}

// Cards as a set, with a bit for each.
using CardSet = std::uint64_t;
constexpr CardSet kAces = 1 | 1ull << 13 | 1ull << 26 | 1ull << 39;
constexpr CardSet kKings = kAces << 12;
constexpr CardSet SetOf(CardId card) {
  return CardSet{1} << card;
}
// Those that fit on one of the cards.
constexpr CardSet FittingOn(CardSet cards) {
  constexpr CardSet kSuit = (1 << 13) - 1;
  const CardSet lower = (cards & ~kAces) >> 1;
  const CardSet onBlack = (lower | lower >> 39) & kSuit, onRed = (lower >> 13 | lower >> 26) & kSuit;
  return onRed | onBlack << 13 | onBlack << 26 | onRed << 39;
}

// Where a move starts or ends: columns 0 to 6, the waste, and a foundation for each suit.
enum Place : std::uint8_t { kWaste = 7, kFoundation = 8 };

// Taps on the stock, then cards that go from one place to another. Without cards it is only the taps.
struct Move {
  std::uint8_t taps = 0;
  std::uint8_t from = kWaste;
  std::uint8_t to = kWaste;
  std::uint8_t cards = 0;
  bool operator==(const Move&) const = default;
};

// The rules of a round as plain data, without a scene.
struct Layout {
  struct Column {
    std::array<CardId, 19> cards{};  // the top card last
    std::uint8_t size = 0;
    std::uint8_t faceDown = 0;

    CardId Top() const { return cards[size - 1]; }
    std::span<const CardId> All() const { return {cards.data(), size}; }
    void Add(CardId card) { cards[size++] = card; }
    bool operator==(const Column& other) const;
  };

  std::array<Column, 7> columns;
  // The value of each suit's top card, 0 for none.
  std::array<std::uint8_t, 4> foundations{};
  // Stock and waste are one row in the order in which the cards are turned: the first `turned` lie on the
  // waste.
  std::array<CardId, 24> talon{};
  std::uint8_t talonSize = 0;
  std::uint8_t turned = 0;
  // Cards that one tap turns.
  std::uint8_t draw = 1;

  // From a deck in the order of a deal: the columns from left to right, each from its lowest card, then the
  // stock with its top card last.
  static Layout Deal(std::span<const CardId, 52> deck, int draw);

  // A round is won as soon as no card of a column is face down.
  bool IsWon() const;
  // A tap on the stock turns cards, or takes the whole waste back when the stock is empty.
  void Tap();
  // Calls with each card that taps bring to the top of the waste, and with their number.
  template<class Visit>
  void ForEachTurned(Visit visit) const;
  bool CanGoUp(CardId card) const { return foundations[SuitOf(card)] + 1 == ValueOf(card); }
  bool CanLieOn(CardId card, int column) const;

  bool operator==(const Layout& other) const;

  bool IsLegal(Move move) const;
  void Apply(Move move);
};

template<class Visit>
void Layout::ForEachTurned(Visit visit) const {
  Layout after = *this;
  std::uint32_t seen = 0;
  // Through the rest of this pass and one whole pass.
  for (std::uint8_t taps = 0; after.turned > 0 || !(seen & 1); ++taps, after.Tap()) {
    const std::uint32_t bit = 1u << after.turned;
    if (after.turned > 0 && !(seen & bit)) visit(after.talon[after.turned - 1], taps);
    seen |= bit;
  }
}

}  // namespace velomir
