#pragma once

#include "app/config/item_tables.h"
#include "framework/core/base_model.h"

namespace velomir {

// The time away that nothing has been paid for yet, by the server's clock. While the game is left, the
// player's record says since when.
class OfflineModel : public BaseModel {
 public:
  static constexpr int kLongest = 8 * 3600;  // seconds that count at most

  // Whether the player has just been away for long enough to be told.
  bool HasOfflineReward() const { return isBackFromFar_ && secondsAway_ > 0; }
  int GetSecondsAway() const { return secondsAway_; }
  // In diamonds.
  static int GetIncome(int seconds);
  static const OfflineIncomeVO& GetRow(int seconds);

  void Return();
  void Play();  // the time goes on without earning
  void Leave();
  void TakePaid();

 private:
  int secondsAway_ = 0;
  bool isBackFromFar_ = false;
};

}  // namespace velomir
