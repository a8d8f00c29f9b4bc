#pragma once

#include "app/config/row.h"

// What a round deals and pays.

namespace velomir {

// `id` is the kind of the scoring move.
struct ScoreSettleVO : BaseVO {
  int score = 0;
  int exScore = 0;  // when three cards are turned
  TABLE(ScoreSettle, score, exScore)
};

// The first deals of a new player, in order of `id` from 1.
struct FixedPartyVO : BaseVO {
  std::vector<int> cards;  // card id + 1
  TABLE(FixedParty, cards)
};

// One row a day of play, `id` from 1; the last row holds for all later days.
struct EverydayDiamondNewVO : BaseVO {
  int everydayLimit = 0;  // nothing is paid once the day's total has reached it
  int showCoverReward = 0;
  int pushCoverReward = 0;
  std::vector<int> diamondRange;  // its name stands for both rewards towards the server
  float cashLimit = 0;
  int showCoverRewardNum = 0;
  float showCoverDiamondNum = 0;
  float randomDiamondRate = 0;
  std::vector<float> showCoverRate;
  float showCoverCash = 0;
  int pushCoverCount = 0;
  float pushCoverRewardRate = 0;
  TABLE(EverydayDiamondNew, everydayLimit, showCoverReward, pushCoverReward, diamondRange, cashLimit,
        showCoverRewardNum, showCoverDiamondNum, randomDiamondRate, showCoverRate, showCoverCash,
        pushCoverCount, pushCoverRewardRate)
};

// The first row whose `diamondInterval` is at least the player's credits holds. The rewards are ranges.
struct DiamondOutputVO : BaseVO {
  static constexpr bool needsRows = true;
  float diamondInterval = 0;
  std::vector<int> rocketReward;
  std::vector<int> diamondCoverReward;
  std::vector<int> comboReward;
  std::vector<int> spreeReward;
  TABLE(DiamondOutput, diamondInterval, rocketReward, diamondCoverReward, comboReward, spreeReward)
  static void InitVOStatic(const std::vector<DiamondOutputVO>& rows);
};

// What the rocket offers for a video.
struct BalloonVO : BaseVO {
  float rate = 0;  // weight, in hundredths
  int reward = 0;  // seconds of triple points
  int propID = 0;
  TABLE(Balloon, rate, reward, propID)
};

// Milestones by rounds won, in stages of four rows.
struct LongTermRewardVO : BaseVO {
  int winTimes = 0;
  float reward = 0;  // dollars
  TABLE(LongTermReward, winTimes, reward)
};

// Tables that the game no longer reads.
struct LevelVO : BaseVO {
  int exp = 0;
  int incomeMultiple = 0;
  int reward = 0;
  TABLE(Level, exp, incomeMultiple, reward)
};
struct CoinSettleVO : BaseVO {
  int coin = 0;
  TABLE(CoinSettle, coin)
};
struct DiamondSettleVO : BaseVO {
  int diamond = 0;
  TABLE(DiamondSettle, diamond)
};
struct EverydayDiamondVO : BaseVO {
  int everydayLimit = 0;
  int randomDiamondNum = 0;
  float randomDiamondRate = 0;
  int showCoverReward = 0;
  int pushCoverReward = 0;
  std::vector<int> diamondRange;
  TABLE(EverydayDiamond, everydayLimit, randomDiamondNum, randomDiamondRate, showCoverReward, pushCoverReward,
        diamondRange)
};
struct FreeDiamondVO : BaseVO {
  int rewardDiamonds = 0;
  TABLE(FreeDiamond, rewardDiamonds)
};
struct RandomDiamondVO : BaseVO {
  float rate = 0;
  int rewardDiamonds = 0;
  TABLE(RandomDiamond, rate, rewardDiamonds)
};

}  // namespace velomir
