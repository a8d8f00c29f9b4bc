#pragma once

#include <string>

#include "app/session/promises.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// The rules by which cash is earned in play. The server has them too and checks every amount.
class GpCardCtrl : public BaseCtrl {
 public:
  // Whether more cash leads anywhere for this player, at an age that allows it.
  static bool IsCashOffered();
  // How many more random rewards can be promised today.
  static int CountLeftToday();
  static bool CanReward() { return CountLeftToday() > 0; }
  // The draw after a won round.
  static bool TryTriggerReward();

  // Settles an offer's amount and what it takes, once. False when it can't be had now.
  static bool Draw(RewardOffer& offer);
  // What led to it, for the statistics and UpdateUI_GiftCardFetchSuccessSource.
  static const std::string& GetSource(const RewardOffer& offer) {
    return offer.from.empty() ? offer.scene : offer.from;
  }
  // Pays it; the answer tells whether the server has booked it.
  static void FetchReward(const RewardOffer& offer, Callback<bool> onAnswer);
  // Until the next draw. It also follows an offer that was turned down.
  static void StartPause();

 private:
  void AddListener() override;
  void OnGameStart();
  void OnServerNewDays();
};

}  // namespace velomir
