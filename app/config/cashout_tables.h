#pragma once

#include "app/config/row.h"

// Cash-out steps, redeem amounts and the chances of cash rewards. Amounts are dollars.

namespace velomir {

// A cash card: how much it pays, and what a player has to reach for it. The three lists belong together: what
// holds in each country.
struct PpCardVO : BaseVO {
  int reward = 0;
  int giftCardType = 0;                      // 1: a gift card, else a payment
  std::vector<std::string> redeemCountries;  // "ALL": every country that isn't named
  std::vector<std::string> redeemVers;
  std::vector<int> dailyRedeemLimit;
  float externalRate = 0;
  int activeDays = 0;
  int bestScore = 0;
  int propUseCount = 0;
  int orderProcessingTime = 0;  // days
  int orderPendingTime = 0;     // days
  std::string provider;         // "PayPal", or the shop of a gift card
  TABLE(PpCard, reward, giftCardType, redeemCountries, redeemVers, dailyRedeemLimit, externalRate, activeDays,
        bestScore, propUseCount, orderProcessingTime, orderPendingTime, provider)
  bool IsPayment() const { return giftCardType != 1; }
};

// The dollars at which the first cash card can be ordered.
struct PpCardConditionVO : BaseVO {
  int paypalAccount = 0;
  TABLE(PpCardCondition, paypalAccount)
};

// The payments that dollars from diamonds and prizes can become.
struct RedeemVO : BaseVO {
  int amount = 0;
  std::string unit;
  TABLE(Redeem, amount, unit)
};

// How much cash an offer in play holds, and how often there is one. The first row whose `level` is at least
// the player's cash balance holds.
struct GpCardVO : BaseVO {
  float level = 0;
  std::vector<float> rewardRange;
  float rewardAverage = 0;
  float probability = 0;  // percent
  float externalRate = 0;
  float spreeReward = 0;
  TABLE(GpCard, level, rewardRange, rewardAverage, probability, externalRate, spreeReward)
};

// The same once the player has cashed out before.
struct GpCardRedeemVO : BaseVO {
  float level = 0;
  std::vector<float> rewardRange;
  float rewardAverage = 0;
  float probability = 0;
  float externalRate = 0;
  float spreeReward = 0;
  TABLE(GpCardRedeem, level, rewardRange, rewardAverage, probability, externalRate, spreeReward)
};

}  // namespace velomir
