#include "player.h"

#include <optional>
#include <vector>

namespace velomir {
namespace {

// How much a player likes a move. The higher, the sooner it catches the eye.
struct Idea {
  Move move;
  int appeal = 0;
};

std::uint8_t FoundationOf(CardId card) {
  return kFoundation + SuitOf(card);
}

void ConsiderColumn(const Layout& layout, std::uint8_t from, std::vector<Idea>& ideas) {
  const Layout::Column& column = layout.columns[from];
  if (column.size == 0) return;
  const bool turnsUp = column.faceDown > 0;
  const std::uint8_t cards = column.size - column.faceDown;
  if (layout.CanGoUp(column.Top())) {
    ideas.push_back({{0, from, FoundationOf(column.Top()), 1}, cards == 1 && turnsUp ? 5 : 3});
  }
  const CardId lowest = column.cards[column.faceDown];
  if (!turnsUp && ValueOf(lowest) == 13) return;
  for (std::uint8_t to = 0; to < 7; ++to) {
    if (to != from && layout.CanLieOn(lowest, to)) ideas.push_back({{0, from, to, cards}, turnsUp ? 4 : 1});
  }
}

void ConsiderWaste(const Layout& layout, std::vector<Idea>& ideas) {
  if (layout.turned == 0) return;
  const CardId card = layout.talon[layout.turned - 1];
  if (layout.CanGoUp(card)) ideas.push_back({{0, kWaste, FoundationOf(card), 1}, 3});
  for (std::uint8_t to = 0; to < 7; ++to) {
    if (layout.CanLieOn(card, to)) ideas.push_back({{0, kWaste, to, 1}, 2});
  }
}

// Now and then a player overlooks a move; among equals any will do.
std::optional<Move> Choose(const std::vector<Idea>& ideas, std::mt19937& dice) {
  std::optional<Move> best;
  int bestAppeal = 0;
  for (const Idea& idea : ideas) {
    if (dice() % 10 == 0) continue;
    const int appeal = idea.appeal * 8 + dice() % 8;
    if (appeal < bestAppeal) continue;
    best = idea.move;
    bestAppeal = appeal;
  }
  return best;
}

// Plays one round, adds up its moves and tells whether it was won.
bool PlayRound(Layout layout, double& moves, std::mt19937& dice) {
  int idleTaps = 0;
  std::vector<Idea> ideas;
  // Two rounds through the stock without a move, and the player gives up.
  for (int i = 0; i < 300 && !layout.IsWon() && idleTaps <= 2 * (layout.talonSize / layout.draw + 2); ++i) {
    ++moves;
    ideas.clear();
    for (std::uint8_t column = 0; column < 7; ++column) ConsiderColumn(layout, column, ideas);
    ConsiderWaste(layout, ideas);
    if (const auto move = Choose(ideas, dice)) {
      layout.Apply(*move);
      idleTaps = 0;
    } else {
      layout.Tap();
      ++idleTaps;
    }
  }
  return layout.IsWon();
}

}  // namespace

CasualPlay PlayCasually(const Layout& deal, int rounds, std::mt19937& dice) {
  CasualPlay result;
  for (int i = 0; i < rounds; ++i) result.wins += PlayRound(deal, result.moves, dice);
  result.wins /= rounds;
  result.moves /= rounds;
  return result;
}

}  // namespace velomir
