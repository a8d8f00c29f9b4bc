#include "app/game/table/deck.h"

#include <algorithm>
#include <numeric>

namespace velomir {
namespace {

int Draw(std::mt19937& dice, int count) {
  return std::uniform_int_distribution<int>(0, count - 1)(dice);
}

// Column 0's only card, and every card that the deal leaves face down.
constexpr std::array<int, 22> kProtected = {0,  1,  3,  4,  6,  7,  8,  10, 11, 12, 13,
                                            15, 16, 17, 18, 19, 21, 22, 23, 24, 25, 26};

void UnburyKeyCards(Deck& deck, std::mt19937& dice) {
  // A card may land on another protected place, from which a later pass takes it again.
  for (int pass = 0; pass < 21; ++pass) {
    for (const int place : kProtected) {
      if (!IsKeyCard(deck[place])) continue;
      int other = Draw(dice, 51);
      while (IsKeyCard(deck[other])) other = Draw(dice, 51);
      std::swap(deck[place], deck[other]);
    }
  }
}

}  // namespace

Deck ShuffledDeck(std::mt19937& dice) {
  Deck deck;
  std::iota(deck.begin(), deck.end(), 0);
  for (int left = 52; left > 1; --left) std::swap(deck[left - 1], deck[Draw(dice, left)]);
  UnburyKeyCards(deck, dice);
  return deck;
}

}  // namespace velomir
