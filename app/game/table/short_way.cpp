#include "app/game/table/short_way.h"

#include <algorithm>
#include <optional>

namespace velomir {
namespace {

// A move that names its card, which may lie elsewhere once earlier moves are left out.
struct Step {
  CardId card;
  std::uint8_t to;
};

CardId FindCard(const Layout& layout, Move move) {
  if (move.from == kWaste) return layout.talon[layout.turned - 1];
  if (move.from >= kFoundation) {
    const int suit = move.from - kFoundation;
    return suit * 13 + layout.foundations[suit] - 1;
  }
  const Layout::Column& column = layout.columns[move.from];
  return column.cards[column.size - move.cards];
}

std::vector<Step> NameCards(Layout layout, const std::vector<Move>& way) {
  std::vector<Step> steps;
  for (Move move : way) {
    for (; move.taps > 0; --move.taps) layout.Tap();
    steps.push_back({FindCard(layout, move), move.to});
    layout.Apply(move);
  }
  return steps;
}

std::optional<Move> FindInTalon(const Layout& layout, Step step) {
  const bool canGo = step.to < kWaste ? layout.CanLieOn(step.card, step.to) : layout.CanGoUp(step.card);
  std::optional<Move> move;
  if (!canGo) return move;
  layout.ForEachTurned([&](CardId card, std::uint8_t taps) {
    if (card == step.card && !move) move = {taps, kWaste, step.to, 1};
  });
  return move;
}

// None where the rules don't allow it.
std::optional<Move> FindMove(const Layout& layout, Step step) {
  const auto ifLegal = [&](Move move) { return layout.IsLegal(move) ? std::optional(move) : std::nullopt; };
  const int suit = SuitOf(step.card), onFoundation = layout.foundations[suit];
  if (onFoundation == ValueOf(step.card)) return ifLegal({0, std::uint8_t(kFoundation + suit), step.to, 1});
  if (onFoundation > ValueOf(step.card)) return {};
  for (std::uint8_t from = 0; from < 7; ++from) {
    const auto cards = layout.columns[from].All();
    const auto card = std::ranges::find(cards, step.card);
    if (card != cards.end()) return ifLegal({0, from, step.to, std::uint8_t(cards.end() - card)});
  }
  return FindInTalon(layout, step);
}

}  // namespace

std::vector<Move> Shorten(const Layout& start, const std::vector<Move>& way) {
  std::vector<Move> best = way;
  std::vector<Step> steps = NameCards(start, way);
  const auto canDoWithout = [&](std::size_t first, std::size_t count) {
    Layout layout = start;
    std::vector<Move> moves;
    std::vector<Step> made;
    for (std::size_t i = 0; i < steps.size() && !layout.IsWon(); ++i) {
      const auto move = i - first < count ? std::nullopt : FindMove(layout, steps[i]);
      if (!move) continue;
      layout.Apply(*move);
      moves.push_back(*move);
      made.push_back(steps[i]);
    }
    if (!layout.IsWon()) return false;
    best = std::move(moves);
    steps = std::move(made);
    return true;
  };
  // Long pieces first, and once more after each success: what was needed then may not be any more.
  for (std::size_t before = steps.size() + 1; steps.size() < before;) {
    before = steps.size();
    for (std::size_t count = (steps.size() + 1) / 2; count > 0; count /= 2) {
      for (std::size_t first = 0; first + count <= steps.size();) first += !canDoWithout(first, count);
    }
  }
  return best;
}

}  // namespace velomir
