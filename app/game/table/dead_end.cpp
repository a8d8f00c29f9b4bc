#include "app/game/table/dead_end.h"

#include <algorithm>
#include <numeric>

#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

// A few milliseconds on a slow phone.
constexpr int kPositionsAFrame = 5000;
constexpr int kMostPositions = 3'000'000;
constexpr int kPositionsAHint = 100'000;
constexpr int kPositionsADeal = 500'000;  // who has lost doesn't wait for more

}  // namespace

void DeadEnd::Forget() {
  last_ = {};
  solver_.reset();
  lastPass_ = inVain_ = undecided_ = {};
  wayOut_.clear();
  isLost_ = isDealLost_ = isDue_ = false;
}

void DeadEnd::Look() {
  const Layout table = TakeLayout();
  if (table == last_) return;
  const Layout before = std::exchange(last_, table);
  if (IsOnWayOut(before)) return;
  const Progress progress = Measure(last_);
  // With an empty waste: after a pass, or between steps that leave the stock alone.
  if (last_.turned == 0 && std::exchange(lastPass_, progress) == progress) inVain_ = progress;
  const bool isStuck = inVain_ == progress || !CanGetOn();
  isDue_ = isLost_;
  if (isStuck) BeginSearch(kMostPositions);
}

void DeadEnd::LookAhead() {
  if (wayOut_.empty()) BeginSearch(kPositionsAHint);
}

void DeadEnd::BeginSearch(int positions) {
  const bool wasInVain = undecided_ == Measure(last_) && limit_ >= positions;
  if (isLost_ || wasInVain) return;
  if (!solver_) {
    solver_.emplace(last_);
    examined_ = limit_ = 0;
  }
  limit_ = std::max(limit_, positions);
}

void DeadEnd::Search() {
  if (!solver_) return;
  const Solver::Answer answer = solver_->Step(kPositionsAFrame);
  examined_ += kPositionsAFrame;
  if (answer != Solver::Answer::Undecided || examined_ >= limit_) EndSearch(answer);
}

void DeadEnd::EndSearch(Solver::Answer answer) {
  const Solver solver = *std::exchange(solver_, {});
  if (isLost_) {
    isDealLost_ = answer == Solver::Answer::Lost;
    isDue_ = true;
    return;
  }
  if (answer == Solver::Answer::Lost) return ExamineDeal();
  if (answer == Solver::Answer::Undecided) undecided_ = Measure(last_);
  if (answer != Solver::Answer::CanBeWon) return;
  // Who has moved on meanwhile may have left the way.
  solver.GetStart() == last_ ? KeepWayOut(solver.Solution()) : BeginSearch(limit_);
}

void DeadEnd::ExamineDeal() {
  isLost_ = true;
  solver_.emplace(deal_);
  examined_ = 0;
  limit_ = kPositionsADeal;
}

bool DeadEnd::CanGetOn() const {
  if (isLost_) return false;
  CardSet turned = 0;
  last_.ForEachTurned([&](CardId card, int) { turned |= SetOf(card); });
  const auto moves = world_.hintSystem->BuildHints(HintType::complete);
  return std::any_of(moves.begin(), moves.end(), [&](const HintInformation& move) {
    const bool isInColumn = move.card->GetMapEntity().mapType == MapType::display;
    return move.isUseful && (isInColumn || turned & SetOf(move.card->cardID));
  });
}

// Step by step, as the player makes them.
void DeadEnd::KeepWayOut(const std::vector<Move>& moves) {
  for (Move move : moves) {
    for (; move.taps > 0; --move.taps) wayOut_.push_back({.taps = 1});
    wayOut_.push_back(move);
  }
}

// Whether the last step was the next one of the way out, and there are more.
bool DeadEnd::IsOnWayOut(const Layout& before) {
  if (wayOut_.empty()) return false;
  Layout expected = before;
  expected.Apply(wayOut_.front());
  wayOut_.pop_front();
  if (expected != last_) wayOut_.clear();
  return !wayOut_.empty();
}

DeadEnd::Progress DeadEnd::Measure(const Layout& layout) {
  Progress progress{.cardsOutOfStock = 24 - layout.talonSize};
  for (const Layout::Column& column : layout.columns) progress.cardsFaceUp -= column.faceDown;
  progress.cardsOnFoundations = std::accumulate(layout.foundations.begin(), layout.foundations.end(), 0);
  return progress;
}

Layout DeadEnd::TakeLayout() const {
  Layout layout;
  for (int i = 0; i < FightConst::NUMBER_OF_DISPLAY; ++i) {
    for (const CardEntity* card : world_.displays[i]->GetCards()) {
      layout.columns[i].Add(card->cardID);
      if (!card->isFront) ++layout.columns[i].faceDown;
    }
  }
  for (const auto& foundation : world_.foundations) {
    if (const CardEntity* top = foundation->TopCard()) {
      layout.foundations[SuitOf(top->cardID)] = ValueOf(top->cardID);
    }
  }
  for (const CardEntity* card : world_.stockWaster->GetCards())
    layout.talon[layout.talonSize++] = card->cardID;
  layout.turned = layout.talonSize;
  const Cards stock = world_.stock->GetCards();
  for (auto card = stock.rbegin(); card != stock.rend(); ++card) {
    layout.talon[layout.talonSize++] = (*card)->cardID;
  }
  layout.draw = PlayerGameData::Instance()->GetDrawCount();
  return layout;
}

}  // namespace velomir
