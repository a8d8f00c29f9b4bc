#pragma once

#include <optional>
#include <vector>

#include "app/protocol/invitation.h"
#include "app/protocol/operation.h"
#include "app/protocol/player.h"
#include "framework/core/base_model.h"

namespace velomir {

// The trial card: cash, once, for players who have spent some time in the game and invited some friends. The
// server counts both: until it has told how far the player is, nothing is reached.
class PayPalTrialModel : public BaseModel {
 public:
  std::vector<FriendInfo> friends;  // who count

  void SetInfo(const PayPalTrialInfo& info);
  const PayPalTrialConf& GetConf() const;

  bool IsOffered() const;
  bool CanRedeem() const;
  bool IsTaken() const { return info_ && info_->is_got; }
  bool IsTimeUp() const;
  // When the time may be up, for a player who stays in the game: then the server is asked. 0 until it is
  // known.
  std::int64_t GetEndTime() const { return endTime_; }
  int GetWholeTime() const;
  // Whether a video still shortens the time today, and from when on.
  bool HasAdvert() const;
  // From then on too little time is left for one.
  std::int64_t GetLastAdvertTime() const;
  std::int64_t GetNextAdvertTime() const;

 private:
  void AddListener() override;
  void OnGameStart();

  std::optional<PayPalTrialInfo> info_;
  std::int64_t endTime_ = 0;
};

}  // namespace velomir
