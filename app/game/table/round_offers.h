#pragma once

#include <deque>

#include "app/session/reward_requests.h"
#include "framework/core/singleton.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// The offers that a round makes by itself. They wait, one after another, until the cards have lain still for
// a moment, nothing else is open and a video can be had.
class RoundOffers : public Singleton<RoundOffers> {
 public:
  void Add(Callback<> open);
  void AddCash(const CashRequest& request = {});
  // One waits, and can be had.
  bool IsDue() const;
  // At once, for a round that is about to end. False when none is due.
  bool OpenNext();
  // Nothing comes up in the next round.
  void Clear();

 private:
  void OnTick();

  std::deque<Callback<>> waiting_;
  Ref<TimerInfo> timer_;
  int stillTicks_ = 0;
};

}  // namespace velomir
