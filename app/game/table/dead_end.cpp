#include "app/game/table/dead_end.h"

#include <algorithm>
#include <numeric>

#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

constexpr int kPositionsAFrame = 1000;
constexpr int kPositionsAHint = 10'000;
constexpr int kMostPositions = 2'000'000;

}  // namespace

void DeadEnd::Forget() {
  StopSearch();
  lastPass_.reset();
  inVain_.reset();
  wayOut_.clear();
  isStuck_ = false;
}

void DeadEnd::Look() {
  const Layout layout = TakeLayout();
  if (IsOnWayOut(layout)) return;
  const Progress progress = Measure(layout);
  if (layout.turned == 0 && layout.talonSize > 0) {
    if (std::exchange(lastPass_, progress) == progress) inVain_ = progress;
  }
  isStuck_ = inVain_ == progress || !CanGetOn();
  if (!isStuck_) return StopSearch();
  if (std::exchange(searched_, progress) != progress) BeginSearch();
}

void DeadEnd::BeginSearch() {
  solver_.emplace(last_);
  examined_ = 0;
}

void DeadEnd::StopSearch() {
  solver_.reset();
  searched_.reset();
}

bool DeadEnd::IsFound() {
  if (!solver_) return false;
  const Solver::Answer answer = solver_->Step(kPositionsAFrame);
  examined_ += kPositionsAFrame;
  if (answer == Solver::Answer::CanBeWon || examined_ >= kMostPositions) solver_.reset();
  if (answer == Solver::Answer::Lost) StopSearch();
  return answer == Solver::Answer::Lost;
}

const Move* DeadEnd::FindWayOut() {
  if (isStuck_ && wayOut_.empty()) {
    Solver solver(last_);
    const Solver::Answer answer = solver.Step(kPositionsAHint);
    if (answer == Solver::Answer::CanBeWon) KeepWayOut(solver.Solution());
    if (answer == Solver::Answer::Lost) solver_ = std::move(solver);  // told in the next frame
  }
  return wayOut_.empty() ? nullptr : &wayOut_.front();
}

bool DeadEnd::CanGetOn() const {
  const auto moves = world_.hintSystem->BuildHints(HintType::complete);
  return !moves.empty() && moves.front().isUseful;
}

// Step by step, as the player makes them.
void DeadEnd::KeepWayOut(const std::vector<Move>& moves) {
  for (Move move : moves) {
    for (; move.taps > 0; --move.taps) wayOut_.push_back({.taps = 1});
    wayOut_.push_back(move);
  }
}

// Whether the last step was the next one of the way out, and there are more.
bool DeadEnd::IsOnWayOut(const Layout& layout) {
  Layout expected = std::exchange(last_, layout);
  if (wayOut_.empty()) return false;
  expected.Apply(wayOut_.front());
  wayOut_.pop_front();
  if (expected != layout) wayOut_.clear();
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
