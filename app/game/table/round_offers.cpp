#include "app/game/table/round_offers.h"

#include <algorithm>

#include "app/base/events/cash.h"
#include "app/base/events/props.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

constexpr float kTick = 0.1f;
// After a move. Who plays fast doesn't tap into an offer that comes between two moves, and who has begun to
// think isn't interrupted.
constexpr int kStillTicks = 6;
// With so few cards face down a round is as good as won.
constexpr int kLastHidden = 6;

bool IsNearlyWon() {
  const auto isHidden = [](const auto& card) {
    return !card->isFront && card->GetMapEntity().mapType == MapType::display;
  };
  return std::ranges::count_if(GamePlayWorld::Get()->cardList, isHidden) <= kLastHidden;
}

}  // namespace

void RoundOffers::Add(RoundOffer kind) {
  Promises::Make({.isCash = kind == RoundOffer::promisedCash, .source = kind});
  Instance()->Wait();
}

void RoundOffers::Open(RoundOffer kind) {
  GamePlayWorld* table = GamePlayWorld::Get();
  if (table) table->MakeReady();
  Add(kind);
  Show(*Promises::Find(kind));
}

void RoundOffers::Take(RoundOffer kind) {
  if (const RewardOffer* offer = Promises::Find(kind)) Promises::Drop(*offer);
}

void RoundOffers::Clear() {
  const std::vector<RewardOffer> offers = Promises::All();
  for (const RewardOffer& offer : offers) {
    if (IsOfRound(offer.source)) Promises::Drop(offer);
  }
}

void RoundOffers::Begin() {
  stillTicks_ = movesAtLast_ = timeAtLast_ = 0;
  if (std::ranges::any_of(Promises::All(), &IsOfRound, &RewardOffer::source)) Wait();
}

void RoundOffers::Rest() {
  stillTicks_ = 0;
  movesAtLast_ = PlayerGameData::Instance()->roundMoves;
  timeAtLast_ = PlayerGameData::Instance()->roundTime;
}

void RoundOffers::Wait() {
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kTick, {this, &RoundOffers::OnTick});
}

void RoundOffers::OnTick() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  if (!table) return;
  if (GamePlayWorld::IsCovered()) {
    stillTicks_ = kStillTicks;  // who closes a dialog wants to play on: no offer comes before the next move
    return;
  }
  stillTicks_ = table->IsIdle() ? stillTicks_ + 1 : 0;
  const PlayerGameData& round = *PlayerGameData::Instance();
  movesAtLast_ = std::min(movesAtLast_, round.roundMoves);  // some may have been taken back
  const int moves = round.roundMoves - movesAtLast_, seconds = round.roundTime - timeAtLast_;
  const bool isSoon = moves < kMovesBetween || seconds < kSecondsBetween;
  if (stillTicks_ != kStillTicks || isSoon || IsNearlyWon()) return;
  if (table->uiSystem->IsGiftBoxFlying()) return;  // it would vanish under the finger
  const std::vector<RewardOffer> offers = Promises::All();
  for (auto offer = offers.rbegin(); offer != offers.rend(); ++offer) {
    if (Show(*offer)) return;
  }
}

bool RoundOffers::Show(const RewardOffer& offer) {
  switch (offer.source) {
    case RoundOffer::promisedCash:
    case RoundOffer::cash:
      if (!GpCardCtrl::Draw(*Promises::Find(offer.name))) return false;
      Raise(UICtrlMsg_Logic::PPCardUI_Open, offer);
      break;
    case RoundOffer::card:
      Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::card);
      break;
    case RoundOffer::combo:
      Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::combo);
      break;
    case RoundOffer::giftBox:
      Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::lihe);
      break;
    default:
      return false;  // the results have it
  }
  Rest();
  return true;
}

}  // namespace velomir
