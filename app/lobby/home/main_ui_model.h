#pragma once

#include "framework/core/base_model.h"

namespace velomir {

// What waits for the player behind the buttons of the main screen. Each is something to claim now, in a
// feature that is there.
class MainUIModel : public BaseModel {
 public:
  bool HasDailyReward() const;
  bool HasCheckIn() const;
  bool HasFinishedTask() const;
  bool HasSpin() const;
  bool HasFriendsReward() const;
  // Those who may have no cash have no raffle either.
  bool IsRaffleOpen() const;
  bool HasRaffleNews() const;

  // Cash that the main screen offers every few minutes, for half of one. How much of that is left, 1 to 0.
  float GetCashOffer();
  void EndCashOffer() { cashOfferEnd_ = 0; }

 private:
  static constexpr double kCashPause = 300;
  double nextCashOffer_ = kCashPause;
  double cashOfferEnd_ = 0;
};

}  // namespace velomir
