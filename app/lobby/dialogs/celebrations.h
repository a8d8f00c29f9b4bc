#pragma once

#include "app/session/reward_requests.h"

namespace velomir {

struct ConfigPos;

// How what was won gets from the screen that pays it to the balance.
struct Celebrations {
  // Earns diamonds by a cell of the tables. They fly to the balance once the server has booked them, or it
  // says why it hasn't. `onDone` follows.
  static void CollectCredit(int amount, const ConfigPos& cell, Callback<> onDone = {});
  static void CollectCash(float amount, const ConfigPos& cell);
  // For an offer whose frame has just said how much it is.
  static void CollectOffered(int amount, const ConfigPos& cell, Callback<> onDone = {});
  // Diamonds, after a congratulation.
  static void PresentCreditGain(int amount, const ConfigPos& cell);
  static void PresentCongratulationReward(int amount, const ConfigPos& cell);

  // For what the balance has already. The top bar holds it back until it flies, and counts up.
  static void Fly(RewardAniType type, double gain, bool isNews = false, Callback<> onDone = {});
  static void PlayRewardTransition(RewardAniData data);
  static void CelebrateDiamonds(int amount, Callback<> onDone = {});
  // The same in the pop-up for what days and friends bring.
  static void OpenCongratulation(int amount, Callback<> onDone = {});
};

}  // namespace velomir
