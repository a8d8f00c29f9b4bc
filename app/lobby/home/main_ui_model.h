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
};

}  // namespace velomir
