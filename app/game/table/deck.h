#pragma once

#include <random>
#include <span>

#include "app/game/table/layout.h"

namespace velomir {

using Deck = std::array<CardId, 52>;

// A shuffled deck in the order of a deal, with no more than a few of the cards that a player waits for face
// down.
Deck ShuffledDeck(std::mt19937& dice);

// The cards that a player waits for: Ace to Four, Jack, Queen and King.
constexpr bool IsKeyCard(CardId card) {
  return ValueOf(card) <= 4 || ValueOf(card) >= 11;
}

}  // namespace velomir
