#pragma once

#include <map>

#include "app/config/row.h"
#include "engine/base/global.h"

// Single values and texts. The values of the constant tables are read into records once, so that code asks
// for `CommonVOStatic::Get().undoCountLimit`; a document without one of them is refused.

namespace velomir {

struct CommonVO : BaseVO {
  float value = 0;
  std::vector<int> valueSpecial;
  TABLE(Common, key, value, valueSpecial)
  static void InitVOStatic(const std::vector<CommonVO>& rows);
};

// By key. Chances are 0 to 1.
struct CommonVOStatic {
  static CommonVOStatic& Get() { return Globals::Get<CommonVOStatic>(); }

  int rocketCoolTime = 0;  // seconds of play
  float rocketDiamondRate = 0;
  int rocketDiamondMax = 0;
  float comboCoolTime = 0;  // seconds
  float comboPaypalRate = 0;
  int comboDiamondMax = 0;
  int rocketTime = 0;       // seconds
  int rocketTimeLimit = 0;  // minutes
  int paypalCoverCount = 0;
  int diamondCoverCount = 0;
  int diamondCoverLimit = 0;
  int undoCountLimit = 0;
  int undoCountTimeCool = 0;  // minutes
  int diamondRedeemCondition = 0;
  int crownNeedCups = 0;
  int crownRewardDiamonds = 0;
  int InterstitialLimit = 0;
  int InterstitialCoolTime = 0;  // seconds
  int paypalSpreedNeedRewardTimes = 0;
  float paypalSpreedRate = 0;
  int paypalSpreedLimit = 0;
  int spinCountLimit = 0;
  int diamondSpreedNeedRewardTimes = 0;
  int spinRefreshLimit = 0;
  int spinCountTimeCool = 0;  // seconds
  float diamondSpreedRate = 0;
  int diamondSpreedLimit = 0;
  float freePaypalRewardRate = 0;
  int videosOfActiveDay = 0;
  int orderDays = 0;
  int diamondsOfDay = 0;
  FIELDS(CommonVOStatic, rocketCoolTime, rocketDiamondRate, rocketDiamondMax, comboCoolTime, comboPaypalRate,
         comboDiamondMax, rocketTime, rocketTimeLimit, paypalCoverCount, diamondCoverCount, diamondCoverLimit,
         undoCountLimit, undoCountTimeCool, diamondRedeemCondition, crownNeedCups, crownRewardDiamonds,
         InterstitialLimit, InterstitialCoolTime, paypalSpreedNeedRewardTimes, paypalSpreedRate,
         paypalSpreedLimit, spinCountLimit, diamondSpreedNeedRewardTimes, spinRefreshLimit, spinCountTimeCool,
         diamondSpreedRate, diamondSpreedLimit, freePaypalRewardRate, videosOfActiveDay, orderDays,
         diamondsOfDay)
};

struct AppCommonVO : BaseVO {
  // The row that stands for rewards which no other row names.
  static constexpr int kRewardRange = 4;

  std::string staticKey;
  AnyJson staticValue;
  TABLE(AppCommon, staticKey, staticValue)
  static void InitVOStatic(const std::vector<AppCommonVO>& rows);
};

// The first field is the row with the id 1, and so on; likewise below.
struct AppCommonVOStatic {
  static AppCommonVOStatic& Get() { return Globals::Get<AppCommonVOStatic>(); }

  int InviteReward = 0;  // credits for each friend
  std::vector<std::vector<float>> TestArray;
  std::map<int, float> TestDictionary;
  std::vector<int> rewardRange;
  FIELDS(AppCommonVOStatic, InviteReward, TestArray, TestDictionary, rewardRange)
};

struct PpCardConstVO : BaseVO {
  std::string staticKey;
  AnyJson staticValue;
  TABLE(PpCardConst, staticKey, staticValue)
  static void InitVOStatic(const std::vector<PpCardConstVO>& rows);
};

struct PpCardConstVOStatic {
  static PpCardConstVOStatic& Get() { return Globals::Get<PpCardConstVOStatic>(); }

  std::map<std::string, float> propUseCountRate;
  FIELDS(PpCardConstVOStatic, propUseCountRate)
};

// The limits of cash that is earned in play.
struct QMGpCardConstVO : BaseVO {
  std::string staticKey;
  AnyJson staticValue;
  TABLE(QMGpCardConst, key, staticKey, staticValue)
  static void InitVOStatic(const std::vector<QMGpCardConstVO>& rows);
};

struct QMGpCardConstVOStatic {
  static QMGpCardConstVOStatic& Get() { return Globals::Get<QMGpCardConstVOStatic>(); }

  float maxReward = 0;  // dollars at which no more cash is offered
  int dayLimitRewardCount = 0;
  std::vector<float> rewardRange;
  float rewardCD = 0;  // seconds between two rewards
  FIELDS(QMGpCardConstVOStatic, maxReward, dayLimitRewardCount, rewardRange, rewardCD)
};

struct LanguageVO : BaseVO {
  std::string en;
  TABLE(Language, key, en)
};

struct QMLanguageVO : BaseVO {
  std::string en;
  TABLE(QMLanguage, key, en)
};

}  // namespace velomir
