#include "app/game/table/round_offers.h"

#include <algorithm>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/cash.h"
#include "app/base/events/props.h"
#include "app/game/table/game_play_world.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"

namespace velomir {
namespace {

constexpr float kTick = 0.1f;
// Who plays fast doesn't tap into an offer that comes between two moves.
constexpr int kStillTicks = 6;

bool CanInterrupt() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  return table && table->IsIdle() && !GamePlayWorld::IsCovered() && PaidVideos::IsReady();
}

void Show(RoundOffer offer) {
  switch (offer) {
    case RoundOffer::card:
      return Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::card);
    case RoundOffer::combo:
      return Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::combo);
    case RoundOffer::giftBox:
      return Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::lihe);
    default:
      return Raise(UICtrlMsg_Logic::PPCardUI_Open,
                   CashRequest{.isPromised = offer == RoundOffer::promisedCash});
  }
}

}  // namespace

void RoundOffers::Add(RoundOffer offer) {
  waiting_.push_back(offer);
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kTick, {this, &RoundOffers::OnTick});
}

bool RoundOffers::Has(RoundOffer offer) const {
  return std::ranges::find(waiting_, offer) != waiting_.end();
}

void RoundOffers::Take(RoundOffer offer) {
  const auto found = std::ranges::find(waiting_, offer);
  if (found != waiting_.end()) waiting_.erase(found);
}

void RoundOffers::Clear() {
  waiting_.clear();
  stillTicks_ = movesAtLast_ = 0;
  if (timer_) std::exchange(timer_, nullptr)->Dispose();
}

void RoundOffers::OnTick() {
  stillTicks_ = !waiting_.empty() && CanInterrupt() ? stillTicks_ + 1 : 0;
  const int moves = PlayerGameData::Instance()->roundMoves;
  movesAtLast_ = std::min(movesAtLast_, moves);  // some may have been taken back
  if (stillTicks_ >= kStillTicks && moves - movesAtLast_ >= kMovesBetween) ShowNext();
}

void RoundOffers::ShowNext() {
  const RoundOffer offer = waiting_.back();
  waiting_.pop_back();
  stillTicks_ = 0;
  movesAtLast_ = PlayerGameData::Instance()->roundMoves;
  Show(offer);
}

}  // namespace velomir
