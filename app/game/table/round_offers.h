#pragma once

#include <vector>

#include "app/ads/videos/paid_videos.h"
#include "framework/core/singleton.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// What a round may bring that isn't the player's yet, the best first. How much it is and what it takes is
// settled when it is shown.
enum class RoundOffer {
  milestone,     // cash for won rounds
  promisedCash,  // the player has seen that it is cash
  cash,
  challenge,  // the reward of a won one
  card,       // diamonds, like the next two
  combo,
  giftBox,
  age,    // asks for it: cash is only offered to players who are old enough
  rating  // asks how they like the game
};

// The offers of the running round. During play each comes by itself, the newest first: not soon after the
// deal, nor soon after another one, nor when the round is as good as won, and only while the cards lie still,
// nothing else is open and a video can be had. What is left stands in the dialog that ends the round, and
// goes with it.
class RoundOffers : public Singleton<RoundOffers> {
 public:
  static constexpr int kMovesBetween = 10;
  static constexpr int kSecondsBetween = 60;  // of play: who is quick makes ten moves in ten seconds

  void Add(RoundOffer offer);
  // The player has tapped for it: it needn't wait.
  void Open(RoundOffer offer);
  bool Has(RoundOffer offer) { return Find(offer); }
  // What was drawn for it, to be kept with it; empty before. None if there is no such offer.
  RewardOffer* Find(RoundOffer offer);
  // It has been collected or turned down.
  void Take(RoundOffer offer);
  // Nothing comes up in the next round.
  void Clear();

 private:
  void OnTick();
  void Show(RoundOffer offer);

  struct Waiting {
    RoundOffer kind;
    RewardOffer drawn;
  };
  std::vector<Waiting> waiting_;
  Ref<TimerInfo> timer_;
  int stillTicks_ = 0;
  int movesAtLast_ = 0;
  int timeAtLast_ = 0;
};

}  // namespace velomir
