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
// After a move. Who plays fast doesn't tap into an offer that comes between two moves, and who has begun to
// think isn't interrupted.
constexpr int kStillTicks = 6;
// With so few cards face down a round is as good as won.
constexpr int kLastHidden = 6;

bool CanInterrupt() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  return table && table->IsIdle() && !GamePlayWorld::IsCovered() && PaidVideos::IsReady();
}

bool IsNearlyWon() {
  const auto isHidden = [](const auto& card) {
    return !card->isFront && card->GetMapEntity().mapType == MapType::display;
  };
  return std::ranges::count_if(GamePlayWorld::Get()->cardList, isHidden) <= kLastHidden;
}

void OpenScreen(RoundOffer offer) {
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
  waiting_.push_back({offer, {}});
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kTick, {this, &RoundOffers::OnTick});
}

void RoundOffers::Open(RoundOffer offer) {
  GamePlayWorld* table = GamePlayWorld::Get();
  if (table) table->MakeReady();
  CanInterrupt() ? Show(offer) : Add(offer);
}

RewardOffer* RoundOffers::Find(RoundOffer offer) {
  const auto found = std::ranges::find(waiting_, offer, &Waiting::kind);
  return found == waiting_.end() ? nullptr : &found->drawn;
}

void RoundOffers::Take(RoundOffer offer) {
  const auto found = std::ranges::find(waiting_, offer, &Waiting::kind);
  if (found != waiting_.end()) waiting_.erase(found);
}

void RoundOffers::Clear() {
  waiting_.clear();
  stillTicks_ = movesAtLast_ = timeAtLast_ = 0;
  if (timer_) std::exchange(timer_, nullptr)->Dispose();
}

void RoundOffers::OnTick() {
  stillTicks_ = !waiting_.empty() && CanInterrupt() ? stillTicks_ + 1 : 0;
  const PlayerGameData& round = *PlayerGameData::Instance();
  movesAtLast_ = std::min(movesAtLast_, round.roundMoves);  // some may have been taken back
  const int moves = round.roundMoves - movesAtLast_, seconds = round.roundTime - timeAtLast_;
  const bool isSoon = moves < kMovesBetween || seconds < kSecondsBetween;
  if (stillTicks_ != kStillTicks || isSoon || IsNearlyWon()) return;
  const RoundOffer newest = waiting_.back().kind;
  waiting_.pop_back();
  Show(newest);
}

void RoundOffers::Show(RoundOffer offer) {
  stillTicks_ = 0;
  movesAtLast_ = PlayerGameData::Instance()->roundMoves;
  timeAtLast_ = PlayerGameData::Instance()->roundTime;
  OpenScreen(offer);
}

}  // namespace velomir
