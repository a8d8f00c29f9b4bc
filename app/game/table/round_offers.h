#pragma once

#include <optional>
#include <vector>

#include "app/session/reward_requests.h"
#include "framework/core/singleton.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// The offers that a round makes by itself. They wait until the cards have lain still for a moment, nothing else
// is open and a video can be had. The newest comes first, and then some moves lie between two of them: who has
// played fast isn't met by a row of them.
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

  std::vector<Callback<>> waiting_;
  Ref<TimerInfo> timer_;
  int stillTicks_ = 0;
  std::optional<int> movesAtLast_;  // when one was opened, and none has been added since
};

}  // namespace velomir
