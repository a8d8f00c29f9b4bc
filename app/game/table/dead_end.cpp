#include "app/game/table/dead_end.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/save_system.h"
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
  isLost_ = isDealLost_ = isNews_ = false;
}

void DeadEnd::Look() {
  const Layout table = ToLayout(world_.saveSystem->TakeModel());
  if (table == last_) return;
  const Layout before = std::exchange(last_, table);
  if (IsOnWayOut(before)) return;
  const Progress progress = Measure(last_);
  // With an empty waste: after a pass, or between steps that leave the stock alone.
  if (last_.turned == 0 && std::exchange(lastPass_, progress) == progress) inVain_ = progress;
  const bool isStuck = inVain_ == progress || !CanGetOn();
  isNews_ = isLost_;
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
  if (isLost_) return void(isDealLost_ = answer == Solver::Answer::Lost);
  if (answer == Solver::Answer::Lost) return ExamineDeal();
  if (answer == Solver::Answer::Undecided) undecided_ = Measure(last_);
  if (answer != Solver::Answer::CanBeWon) return;
  // Who has moved on meanwhile may have left the way.
  solver.GetStart() == last_ ? KeepWayOut(solver.Solution()) : BeginSearch(limit_);
}

void DeadEnd::ExamineDeal() {
  LogUtil::LogWarning("失败检测中，已死局（大概率） => {{与上一步对比已完全一致，仅在display区移动}}");
  isLost_ = isNews_ = true;
  if (const auto deal = world_.saveSystem->GetDeal()) solver_.emplace(ToLayout(*deal));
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

Layout DeadEnd::ToLayout(const SaveStepModel& table) const {
  Layout layout;
  const auto turn = [&](const SaveCardModel& card) { layout.talon[layout.talonSize++] = card.cardID; };
  for (const SaveCardModel& card : table.cards) {
    const MapEntity& map = *world_.maps[card.map];
    if (map.mapType == MapType::stockWaster) turn(card);
    if (map.mapType == MapType::foundation) layout.foundations[SuitOf(card.cardID)] = ValueOf(card.cardID);
    if (map.mapType != MapType::display) continue;
    Layout::Column& column = layout.columns[map.sibling];
    column.Add(card.cardID);
    if (!card.isFront) ++column.faceDown;
  }
  layout.turned = layout.talonSize;
  // The top of the stock is turned next.
  for (const SaveCardModel& card : table.cards | std::views::reverse) {
    if (world_.maps[card.map]->mapType == MapType::stock) turn(card);
  }
  layout.draw = PlayerGameData::Instance()->GetDrawCount();
  return layout;
}

}  // namespace velomir
