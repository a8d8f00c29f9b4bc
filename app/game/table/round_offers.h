#pragma once

#include "app/session/promises.h"
#include "framework/core/singleton.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// The offers that wait in the running round. During play each comes by itself after a move, the newest first:
// not soon after the deal, nor soon after another one, nor when the round is as good as won or a gift box
// flies, and only while the cards lie still and nothing else is open. What is left stands in the dialog that
// ends the round, and goes with it. What was left when the game ended comes in the next round.
class RoundOffers : public Singleton<RoundOffers> {
 public:
  static constexpr int kMovesBetween = 10;
  static constexpr int kSecondsBetween = 60;  // of play: who is quick makes ten moves in ten seconds

  static void Add(RoundOffer kind);
  // The player has tapped for it: it needn't wait, whatever the cards are doing.
  void Open(RoundOffer kind);
  static bool Has(RoundOffer kind) { return Promises::Find(kind); }
  // It has been collected or turned down.
  static void Take(RoundOffer kind);
  // The dialog that has ended the round had them all.
  static void Clear();
  // The player has just seen one of them, or all: the next waits for some moves.
  void Rest();
  // With the cards of a new round.
  void Begin();

 private:
  void Wait();
  void OnTick();
  // Whether it lies over the table now.
  bool Show(const RewardOffer& offer);

  Ref<TimerInfo> timer_;
  int stillTicks_ = 0;
  int movesAtLast_ = 0;
  int timeAtLast_ = 0;
};

}  // namespace velomir
