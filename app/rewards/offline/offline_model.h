#pragma once

#include "app/config/item_tables.h"
#include "app/session/promises.h"
#include "framework/core/base_model.h"

namespace velomir {

// What the time away has earned, by the server's clock. When a player comes back after long enough it is
// offered, and the time starts anew: what follows is added to an offer that still waits. While the game is
// left, the player's record says since when.
class OfflineModel : public BaseModel {
 public:
  static constexpr int kLongest = 8 * 3600;  // seconds that count at most

  // None if there is nothing. Its `row` holds the seconds.
  static const RewardOffer* GetOffer() { return Promises::Find(RoundOffer::timeAway); }
  // Whether the player has just been away for long enough to be told.
  bool HasOfflineReward() const { return isBackFromFar_ && GetOffer(); }
  // In diamonds.
  static int GetIncome(int seconds);
  static const OfflineIncomeVO& GetRow(int seconds);

  void Return();
  void Play();  // the time goes on without earning
  void Leave();

  bool isTold = false;  // since the player is back

 private:
  int secondsAway_ = 0;  // not yet offered
  bool isBackFromFar_ = false;
};

}  // namespace velomir
