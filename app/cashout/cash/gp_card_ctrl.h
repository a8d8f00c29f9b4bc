#pragma once

#include <optional>

#include "app/ads/videos/paid_videos.h"
#include "app/session/reward_requests.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// The rules by which cash is earned in play. The server has them too and checks every amount.
class GpCardCtrl : public BaseCtrl {
 public:
  // How many more rewards the player can get today. Without an age that allows cash it isn't offered at all.
  static int CountLeftToday();
  // Whether one can be offered now, beside those that are promised with purchases on their way. The last of a
  // day are kept for covered cards, which promise them.
  static bool CanReward(int promised = 0);
  // The draw after a won round.
  static bool IsRewardDrawn();

  // Draws the amount, and whether it is free. None when the server wouldn't pay.
  static std::optional<RewardOffer> MakeOffer(const CashRequest& request);
  // The same offer, with what it takes after others were paid.
  static RewardOffer Reprice(RewardOffer offer);
  // Pays it; the answer tells whether the server has booked it.
  static void Grant(const RewardOffer& offer, Callback<bool> onAnswer);

 private:
  void AddListener() override;
  void OnServerNewDays();
};

}  // namespace velomir
