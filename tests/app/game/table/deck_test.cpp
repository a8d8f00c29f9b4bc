#include "app/game/table/deck.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace velomir {
namespace {

TEST(Deck, HidesNoCardThatPlayersWaitFor) {
  std::mt19937 dice(1);
  int clean = 0;
  for (int i = 0; i < 200; ++i) {
    Deck deck = ShuffledDeck(dice);
    const Layout layout = Layout::Deal(deck, 1);
    bool isClean = !IsKeyCard(layout.columns[0].Top());
    for (const Layout::Column& column : layout.columns) {
      isClean &= std::none_of(column.cards.begin(), column.cards.begin() + column.faceDown, IsKeyCard);
    }
    clean += isClean;
    std::sort(deck.begin(), deck.end());
    for (int card = 0; card < 52; ++card) ASSERT_EQ(deck[card], card);
  }
  EXPECT_GT(clean, 190);
}

}  // namespace
}  // namespace velomir
