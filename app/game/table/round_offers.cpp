#include "app/game/table/round_offers.h"

#include <cstdlib>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/cash.h"
#include "app/game/table/game_play_world.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

constexpr float kTick = 0.1f;
// Who plays fast doesn't tap into an offer that comes between two moves.
constexpr int kStillTicks = 6;
constexpr int kMovesBetween = 10;

bool CanInterrupt() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  return table && table->IsIdle() && !GamePlayWorld::IsCovered();
}

}  // namespace

void RoundOffers::Add(Callback<> open) {
  waiting_.push_back(std::move(open));
  movesAtLast_.reset();
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kTick, {this, &RoundOffers::OnTick});
}

void RoundOffers::AddCash(const CashRequest& request) {
  Add(Callback<>::Detached([request] { Raise(UICtrlMsg_Logic::PPCardUI_Open, request); }));
}

bool RoundOffers::IsDue() const {
  return !waiting_.empty() && PaidVideos::IsReady();
}

bool RoundOffers::OpenNext() {
  if (!IsDue()) return false;
  const Callback<> open = std::move(waiting_.back());
  waiting_.pop_back();
  if (waiting_.empty()) Clear();
  open();
  return true;
}

void RoundOffers::Clear() {
  waiting_.clear();
  stillTicks_ = 0;
  if (timer_) std::exchange(timer_, nullptr)->Dispose();
}

void RoundOffers::OnTick() {
  stillTicks_ = CanInterrupt() && IsDue() ? stillTicks_ + 1 : 0;
  if (stillTicks_ < kStillTicks) return;
  const int moves = PlayerGameData::Instance()->roundMoves;
  if (movesAtLast_ && std::abs(moves - *movesAtLast_) < kMovesBetween) return;
  stillTicks_ = 0;
  movesAtLast_ = moves;
  OpenNext();
}

}  // namespace velomir
