#include "app/game/table/solver.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <random>
#include <string>
#include <unordered_set>

#include "app/game/table/outlook.h"

namespace velomir {
namespace {

std::array<CardId, 52> Shuffled(std::mt19937& dice) {
  std::array<CardId, 52> deck;
  std::iota(deck.begin(), deck.end(), 0);
  std::shuffle(deck.begin(), deck.end(), dice);
  return deck;
}

std::vector<Move> AllMoves(const Layout& layout) {
  std::vector<Move> moves{{1, kWaste, kWaste, 0}};
  for (std::uint8_t from = 0; from < kFoundation + 4; ++from) {
    for (std::uint8_t to = 0; to < kFoundation + 4; ++to) {
      for (std::uint8_t cards = 1; cards <= 13; ++cards) {
        if (layout.IsLegal({0, from, to, cards})) moves.push_back({0, from, to, cards});
      }
    }
  }
  return moves;
}

std::string Written(const Layout& layout) {
  std::string text;
  for (const auto& column : layout.columns) {
    text.append(column.cards.begin(), column.cards.begin() + column.size);
    text += char(100 + column.faceDown);
  }
  text.append(layout.foundations.begin(), layout.foundations.end());
  text.append(layout.talon.begin(), layout.talon.begin() + layout.talonSize);
  return text + char(layout.turned);
}

// Tries every move everywhere.
Solver::Answer TryEverything(const Layout& start, std::size_t limit) {
  std::unordered_set<std::string> seen{Written(start)};
  std::vector<Layout> open{start};
  while (!open.empty()) {
    const Layout layout = open.back();
    open.pop_back();
    if (layout.IsWon()) return Solver::Answer::CanBeWon;
    if (seen.size() > limit) return Solver::Answer::Undecided;
    for (const Move& move : AllMoves(layout)) {
      Layout next = layout;
      next.Apply(move);
      if (seen.insert(Written(next)).second) open.push_back(next);
    }
  }
  return Solver::Answer::Lost;
}

// Plays on without a plan, as a player does who gets stuck in the end.
Layout PlayedAtRandom(std::mt19937& dice, int draw) {
  Layout layout = Layout::Deal(Shuffled(dice), draw);
  for (int i = 0; i < 400; ++i) {
    const std::vector<Move> moves = AllMoves(layout);
    Layout next = layout;
    next.Apply(moves[dice() % moves.size()]);
    if (!next.IsWon()) layout = next;
  }
  return layout;
}

TEST(Solver, AgreesWithTryingEverything) {
  std::mt19937 dice(7);
  int lost = 0, won = 0;
  for (int i = 0; i < 120; ++i) {
    const Layout layout = PlayedAtRandom(dice, i % 2 ? 1 : 3);
    const Solver::Answer expected = TryEverything(layout, 2000);
    if (expected == Solver::Answer::Undecided) continue;
    ++(expected == Solver::Answer::Lost ? lost : won);
    EXPECT_EQ(Solver(layout).Step(100000), expected) << "position " << i;
  }
  EXPECT_GT(lost, 10);
  EXPECT_GT(won, 3);
}

TEST(Solver, ItsSolutionIsPlayedByTheRules) {
  std::mt19937 dice(1);
  int solved = 0, cards = 0;
  for (int i = 0; i < 40; ++i) {
    Layout layout = Layout::Deal(Shuffled(dice), i % 2 ? 1 : 3);
    Solver solver(layout);
    if (solver.Step(20000) != Solver::Answer::CanBeWon) continue;
    ++solved;
    const std::vector<Move> way = solver.Solution();
    std::vector<Layout> seen;
    for (const Move& move : way) {
      ASSERT_TRUE(layout.IsLegal(move));
      ASSERT_TRUE(Outlook(layout).CanBeWon());
      layout.Apply(move);
      EXPECT_FALSE(std::ranges::count(seen, layout)) << "to and fro";
      seen.push_back(layout);
    }
    EXPECT_TRUE(layout.IsWon());
    cards += static_cast<int>(way.size());
  }
  EXPECT_GT(solved, 25);
  EXPECT_LT(cards / solved, 60) << "a good player needs no more";
}

TEST(Solver, FindsTheSameInSmallSteps) {
  std::mt19937 dice(3);
  const Layout layout = Layout::Deal(Shuffled(dice), 1);
  Solver whole(layout), stepwise(layout);
  const Solver::Answer answer = whole.Step(5000);
  for (int i = 0; i < 5000; ++i) stepwise.Step(1);
  EXPECT_EQ(stepwise.Step(0), answer);
  EXPECT_EQ(stepwise.Solution(), whole.Solution());
}

}  // namespace
}  // namespace velomir
