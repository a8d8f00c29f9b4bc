#include "app/game/table/solver.h"

#include <algorithm>
#include <functional>

#include "app/game/table/outlook.h"
#include "app/game/table/short_way.h"

namespace velomir {
namespace {

constexpr int kEmptyColumn = 52;
constexpr int kInTalon = 53;
constexpr int kFaceUp = 54;
constexpr int kTurned = 55;
constexpr int kPrepared = 56;
constexpr int kFacts = 57;

// What a move is worth trying: the highest first.
enum Worth {
  kLowers = 1,
  kSplits = 2,
  kLeavesWaste = 4,
  kJoins = 5,
  kGoesUp = 6,
  kGoesUpFromWaste = 7,
  kTurnsUp = 8
};

// A random number for each fact about a card, such as the card that it lies on.
constexpr std::uint64_t KeyOf(int card, int fact) {
  std::uint64_t x = (card * kFacts + fact + 1) * 0x9e3779b97f4a7c15u;
  x = (x ^ (x >> 30)) * 0xbf58476d1ce4e5b9u;
  x = (x ^ (x >> 27)) * 0x94d049bb133111ebu;
  return x ^ (x >> 31);
}

constexpr auto kKeys = [] {
  std::array<std::array<std::uint64_t, kFacts>, 53> keys{};
  for (int card = 0; card < 53; ++card) {
    for (int fact = 0; fact < kFacts; ++fact) keys[card][fact] = KeyOf(card, fact);
  }
  return keys;
}();

// Layouts that differ only in the order of their columns, or in a number of taps that leads to the same
// cards, are the same position.
std::uint64_t Hash(const Layout& layout, int prepared) {
  std::uint64_t hash = kKeys[prepared][kPrepared];
  for (const Layout::Column& column : layout.columns) {
    int below = kEmptyColumn;
    for (int i = 0; i < column.size; ++i) {
      hash ^= kKeys[column.cards[i]][below];
      below = column.cards[i];
    }
    if (column.size > 0) hash ^= kKeys[column.cards[column.faceDown]][kFaceUp];
  }
  for (int i = 0; i < layout.talonSize; ++i) hash ^= kKeys[layout.talon[i]][kInTalon];
  const bool isLikeRecycled = layout.turned % layout.draw == 0 || layout.turned == layout.talonSize;
  if (!isLikeRecycled) hash ^= kKeys[layout.turned][kTurned];
  return hash;
}

// Whether nothing can ever need the card in a column: all that could lie on it can go up as well.
bool IsSafeUp(const Layout& layout, CardId card) {
  const auto& up = layout.foundations;
  const int otherColour = IsRed(card) ? std::min(up[0], up[3]) : std::min(up[1], up[2]);
  const int sameColour = up[3 - SuitOf(card)];
  return ValueOf(card) <= otherColour + 2 && ValueOf(card) <= sameColour + 3;
}

// Whether a move can't be taken back: a card has left the stock or been turned up.
bool GetsOn(const Layout& before, const Layout& after) {
  const auto isTurnedUp = [](const Layout::Column& a, const Layout::Column& b) {
    return a.faceDown > b.faceDown;
  };
  return before.talonSize > after.talonSize || !std::equal(before.columns.begin(), before.columns.end(),
                                                           after.columns.begin(), std::not_fn(isTurnedUp));
}

std::uint8_t FoundationOf(CardId card) {
  return kFoundation + SuitOf(card);
}

}  // namespace

bool Solver::Seen::Add(std::uint64_t hash) {
  if (size_ * 2 >= slots_.size()) {
    std::vector<std::uint64_t> old(slots_.size() * 2);
    old.swap(slots_);
    size_ = 0;
    for (const std::uint64_t kept : old) {
      if (kept) Add(kept);
    }
  }
  hash |= 1;
  std::size_t at = hash >> 20;
  while (true) {
    std::uint64_t& slot = slots_[at++ & (slots_.size() - 1)];
    if (slot == hash) return false;
    if (slot == 0) {
      slot = hash;
      ++size_;
      return true;
    }
  }
}

void Solver::Seen::Clear() {
  std::fill(slots_.begin(), slots_.end(), 0);
  size_ = 0;
}

Solver::Solver(const Layout& start) : start_(start) {
  Outlook(start).CanBeWon() ? Enter(start, {}, kNoCard) : void(answer_ = Answer::Lost);
}

Solver::Answer Solver::Step(int positions) {
  while (answer_ == Answer::Undecided && positions > 0) {
    if (seen_.Size() >= limit_) Restart();
    const Node& node = path_.back();
    if (candidates_.size() == node.firstCandidate) {
      path_.pop_back();
      if (path_.empty()) answer_ = Answer::Lost;
      continue;
    }
    const Candidate next = candidates_.back();
    candidates_.pop_back();
    Layout layout = node.layout;
    layout.Apply(next.move);
    --positions;
    Enter(layout, next.move, next.prepared);
  }
  return answer_;
}

void Solver::Restart() {
  limit_ *= 2;
  isShuffled_ = true;
  path_.clear();
  candidates_.clear();
  seen_.Clear();
  Enter(start_, {}, kNoCard);
}

std::vector<Move> Solver::Solution() const {
  std::vector<Move> moves;
  if (answer_ != Answer::CanBeWon) return moves;
  for (std::size_t i = 1; i < path_.size(); ++i) moves.push_back(path_[i].move);
  return Shorten(start_, moves);
}

// Calls with each column that takes the card, and with one of the empty ones only.
template<class Visit>
void Solver::ForEachTarget(const Layout& layout, CardId card, Visit visit) const {
  if (!(accepted_ & SetOf(card))) return;
  bool hadEmpty = false;
  for (std::uint8_t column = 0; column < 7; ++column) {
    if (!layout.CanLieOn(card, column)) continue;
    if (layout.columns[column].size == 0) {
      if (hadEmpty) continue;
      hadEmpty = true;
    }
    visit(column);
  }
}

void Solver::Enter(const Layout& layout, Move move, std::uint8_t prepared) {
  if (!seen_.Add(Hash(layout, prepared))) return;
  if (!path_.empty() && GetsOn(path_.back().layout, layout) && !Outlook(layout).CanBeWon()) return;
  path_.push_back({layout, move, prepared, candidates_.size()});
  if (layout.IsWon()) {
    answer_ = Answer::CanBeWon;
  } else {
    Expand();
  }
}

void Solver::Expand() {
  const Layout layout = path_.back().layout;
  CardSet tops = 0;
  for (const Layout::Column& column : layout.columns) {
    if (column.size > 0) tops |= SetOf(column.Top());
  }
  const bool hasEmpty =
      std::ranges::any_of(layout.columns, [](const auto& column) { return column.size == 0; });
  accepted_ = FittingOn(tops) | (hasEmpty ? kKings : 0);
  if (path_.back().prepared == kNoCard && AddSafeMove(layout)) return;
  for (std::uint8_t i = 0; i < 7; ++i) AddColumnMoves(layout, i);
  AddTalonMoves(layout);
  AddFoundationMoves(layout);
  std::sort(candidates_.begin() + path_.back().firstCandidate, candidates_.end(),
            [](const Candidate& a, const Candidate& b) { return a.worth < b.worth; });
}

// When there is a move that can do no harm, no other needs a look.
bool Solver::AddSafeMove(const Layout& layout) {
  // Taking a card out of the stock changes what can be turned, unless each tap turns one.
  Layout talon = layout;
  for (std::uint8_t taps = 0; layout.draw == 1 && taps <= layout.talonSize; ++taps, talon.Tap()) {
    if (talon.turned == 0) continue;
    const CardId card = talon.talon[talon.turned - 1];
    if (layout.CanGoUp(card) && IsSafeUp(layout, card)) {
      Add({taps, kWaste, FoundationOf(card), 1}, kGoesUp);
      return true;
    }
  }
  for (std::uint8_t i = 0; i < 7; ++i) {
    if (layout.columns[i].size == 0) continue;
    const CardId card = layout.columns[i].Top();
    if (layout.CanGoUp(card) && IsSafeUp(layout, card)) {
      Add({0, i, FoundationOf(card), 1}, kGoesUp);
      return true;
    }
  }
  return false;
}

void Solver::AddColumnMoves(const Layout& layout, std::uint8_t from) {
  const Layout::Column& column = layout.columns[from];
  const int faceUp = column.size - column.faceDown;
  if (faceUp == 0) return;
  const bool hidesCards = column.faceDown > 0;
  if (layout.CanGoUp(column.Top())) {
    Add({0, from, FoundationOf(column.Top()), 1}, faceUp == 1 && hidesCards ? kTurnsUp + 1 : kGoesUp);
  }
  for (int count = 1; count < faceUp; ++count) {
    const CardId* card = &column.cards[column.size - count];
    ForEachTarget(layout, *card, [&](std::uint8_t to) {
      Add({0, from, to, std::uint8_t(count)}, kSplits, card[-1]);
    });
  }
  const CardId lowest = column.cards[column.faceDown];
  if (!hidesCards && ValueOf(lowest) == 13) return;
  ForEachTarget(layout, lowest, [&](std::uint8_t to) {
    Add({0, from, to, std::uint8_t(faceUp)}, hidesCards ? kTurnsUp : kJoins);
  });
}

void Solver::AddTalonMoves(const Layout& layout) {
  layout.ForEachTurned([&](CardId card, std::uint8_t taps) {
    if (layout.CanGoUp(card)) Add({taps, kWaste, FoundationOf(card), 1}, kGoesUpFromWaste);
    ForEachTarget(layout, card, [&](std::uint8_t to) { Add({taps, kWaste, to, 1}, kLeavesWaste); });
  });
}

void Solver::AddFoundationMoves(const Layout& layout) {
  for (int suit = 0; suit < 4; ++suit) {
    if (layout.foundations[suit] < 2) continue;
    const CardId card = suit * 13 + layout.foundations[suit] - 1;
    ForEachTarget(layout, card, [&](std::uint8_t to) { Add({0, FoundationOf(card), to, 1}, kLowers, card); });
  }
}

void Solver::Add(Move move, int worth, std::uint8_t prepared) {
  const std::uint8_t awaited = path_.back().prepared;
  if (awaited != kNoCard) {
    const Layout& layout = path_.back().layout;
    const auto topIsAwaited = [&](int place) {
      return place < 7 && layout.columns[place].size > 0 && layout.columns[place].Top() == awaited;
    };
    const bool covers = topIsAwaited(move.to);
    const bool goesUp = move.to >= kFoundation && topIsAwaited(move.from);
    const bool goesFurtherDown = move.from == kFoundation + SuitOf(awaited);
    if (!covers && !goesUp && !goesFurtherDown) return;
  }
  const int luck = isShuffled_ ? dice_() % 8 : 0;
  candidates_.push_back({move, prepared, std::int8_t(worth + luck)});
}

}  // namespace velomir
