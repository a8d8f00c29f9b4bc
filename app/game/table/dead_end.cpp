#include "app/game/table/dead_end.h"

#include <algorithm>
#include <numeric>

#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

constexpr int kPositionsAFrame = 1000;
constexpr int kMostPositions = 60'000;

}  // namespace

void DeadEnd::Forget() {
  StopLooking();
  lastPass_.reset();
}

void DeadEnd::Look() {
  StopLooking();
  const Layout layout = TakeLayout();
  const auto moves = world_.hintSystem->BuildHints(HintType::complete);
  const bool canGetOn = !moves.empty() && moves.front().isUseful;
  if (canGetOn && !HasPassedInVain(layout)) return;
  solver_.emplace(layout);
  examined_ = 0;
}

bool DeadEnd::IsFound() {
  if (!solver_) return false;
  const Solver::Answer answer = solver_->Step(kPositionsAFrame);
  examined_ += kPositionsAFrame;
  if (answer != Solver::Answer::Undecided || examined_ >= kMostPositions) StopLooking();
  return answer == Solver::Answer::Lost;
}

bool DeadEnd::HasPassedInVain(const Layout& layout) {
  if (layout.turned > 0 || layout.talonSize == 0) return false;
  Progress progress{.cardsOutOfStock = 24 - layout.talonSize};
  for (const Layout::Column& column : layout.columns) progress.cardsFaceUp -= column.faceDown;
  progress.cardsOnFoundations = std::accumulate(layout.foundations.begin(), layout.foundations.end(), 0);
  return std::exchange(lastPass_, progress) == progress;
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
