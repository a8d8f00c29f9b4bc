#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "app/protocol/position.h"
#include "engine/base/json.h"

// The player's stored record. The server keeps it by these keys. Times are Unix seconds unless said
// otherwise.
//
// Players use games of several versions in turn. An older one leaves keys alone that it doesn't know, but it
// writes whole lists and maps. So what is new becomes a member of `Preferences`, never a field of a record
// that an old list or map holds.

namespace velomir {

struct RoundStatistics {
  int wonCount = 0;
  int failedCount = 0;
  int playedCount = 0;
  float winRate = 0;  // 0 to 1
  int fastestTime = 0;
  int fewestMoves = 0;
  FIELDS(RoundStatistics, wonCount, failedCount, playedCount, winRate, fastestTime, fewestMoves)
  bool operator==(const RoundStatistics&) const = default;
};

struct DailyChallengeRecord {
  int challengeId = 0;  // row of DailyChallenge
  int param = 0;
  int coefficientId = 0;      // row of DailyChallengeCoefficient; the target is param * coefficientId
  int state = 0;              // 0 open, 1 won with its reward waiting, 2 reward taken
  std::string playDate;       // the day on which it was won, "yyyyMMdd"
  int challengeProgress = 0;  // rounds won for it
  int GetTarget() const { return param * coefficientId; }
  FIELDS(DailyChallengeRecord, challengeId, param, coefficientId, state, playDate, challengeProgress)
  bool operator==(const DailyChallengeRecord&) const = default;
};

struct TaskRewardData {
  int rewardType = 0;
  int reward = 0;
  FIELDS(TaskRewardData, rewardType, reward)
  bool operator==(const TaskRewardData&) const = default;
};

struct RedeemHistoryTime {
  int itemId = 0;
  int time = 0;
  int redeemType = 0;  // 2 PayPal, 1 anything else
  double amount = 0;
  FIELDS(RedeemHistoryTime, itemId, time, redeemType, amount)
  bool operator==(const RedeemHistoryTime&) const = default;
};

// What brings an offer. It is stored by its number, so that new ones come last.
enum class RoundOffer {
  none,          // it waits for its video alone
  milestone,     // cash for won rounds
  promisedCash,  // the player has seen that it is cash
  cash,
  challenge,  // the reward of a won one
  card,       // diamonds, like the next two
  combo,
  giftBox,
  age,     // asks for it: cash is only offered to players who are old enough
  rating,  // asks how they like the game

  bought,    // cash that comes with a purchase, until that is booked
  timeAway,  // diamonds
  wheel,     // its prize
  wheelMore  // what a video adds to that
};
// Of what rounds offer.
constexpr bool IsCash(RoundOffer kind) {
  using enum RoundOffer;
  return kind == milestone || kind == promisedCash || kind == cash;
}
constexpr bool IsDiamonds(RoundOffer kind) {
  using enum RoundOffer;
  return kind == card || kind == combo || kind == giftBox;
}
// It comes in a round, and waits there for the next pause.
constexpr bool IsOfRound(RoundOffer kind) {
  using enum RoundOffer;
  return IsCash(kind) || IsDiamonds(kind) || kind == challenge || kind == age || kind == rating;
}

// What a player was shown, has bought or has watched a video for. It is drawn once: what is shown is what is
// paid (app/session/promises.h).
struct RewardOffer {
  std::string scene;  // of QMAdConst: names it to statistics and server, and finds who pays
  bool isCash = false;
  double amount = 0;      // of dollars, diamonds or seconds
  int row = 0;            // of its table, if players read more of it: a milestone, a slice of the wheel
  ConfigPos cell{};       // of `tables`, which the server is told as the reason for it
  bool isFree = false;    // needs no video
  std::string watched{};  // the statistics hear this once its video has paid
  std::string from{};     // what has led to it, for them and the server, if not its scene
  std::string name{};     // of the request that pays it
  RoundOffer source = RoundOffer::none;
  int prop = 0;                // of Prop, for what the wheel has brought
  int raised = 0;              // by so many videos
  std::int64_t time = 0;       // when it was made
  std::string tables{};        // by which
  std::int64_t videoTime = 0;  // when its video was last started
  FIELDS(RewardOffer, scene, isCash, amount, row, cell, isFree, watched, from, name, source, prop, raised,
         time, tables, videoTime)
  bool operator==(const RewardOffer&) const = default;
};

// Task key to target, as decimal text, to the reward that was taken.
using ClaimedTasks = std::map<std::string, std::map<std::string, TaskRewardData>>;

struct Preferences {
  int magicCount = 0;
  int magicColdCount = 0;
  int magicColdDuration = 0;
  int rocketDuration = 0;  // seconds left
  int undoCount = 0;       // since the last cool-down
  int undoDuration = 0;    // end of the cool-down

  int currentSkinFront = 0;
  int currentSkinBack = 0;
  int currentSkinBg = 0;
  std::map<int, std::int64_t> skinTrialDictionary;  // skin to the end of its trial
  std::vector<int> skinPurchasedList;

  RoundStatistics statistic;
  RoundStatistics exStatistic;  // of the rounds that turn three cards

  int rocketConsumeCount = 0;
  int spinConsumeCount = 0;
  int magicConsumeCount = 0;
  int spinRefreshTotalCount = 0;
  int spinRefreshConsumeCount = 0;
  int spinCount = 0;
  int spinColdStamp = 0;

  int playTipCount = 0;
  bool playTipShowToday = false;
  int fixedPartyCount = 0;
  int gamesToday = 0;
  int balloonDiamondsRewardTimes = 0;
  int gamesTotal = 0;
  int gamesTotalDays = 0;

  int outputDiamondToday = 0;
  float outputCashToday = 0;
  int outputDisplayDiamondToday = 0;
  int outputWasteOpenCount = 0;

  int gpCardTodayRewardCount = 0;
  int gpCardRewardCount = 0;
  float longTermGpCardCurrentReward = 0;
  int longTermGpCardCurrentIndex = 0;
  int comboDiamondLimit = 0;
  int diamondCoverLimit = 0;
  int rocketDiamondLimit = 0;
  int winTime = 0;  // rounds won

  std::vector<int> newPPCardAlreadyRedeemIds;
  std::optional<std::vector<RedeemHistoryTime>> newRedeemHistoryTime;
  bool isHaveRedeem = false;
  bool openRedeem = false;
  int interstitialLimit = 0;
  int interstitialCloseTime = 0;
  bool isFree = false;

  int allVideo = 0;
  bool todayIsSignIn = false;  // today's sign-in is still open
  int signInDays = 0;
  int todayVideo = 0;
  int allActiveDays = 0;
  int receiveCoinTime = 0;
  int receivePPCardTime = 0;
  int dayReceiveBigCoinTime = 0;
  int dayReceiveBigPPCardTime = 0;

  std::map<std::string, DailyChallengeRecord> daily_challenge;  // by "yyyyMMdd"
  int daily_challenge_cups = 0;
  double max_score = 0;

  int exp = 0;
  int level = 1;
  int level_progress = 0;
  double coin = 500;
  double acc_coin = 0;
  std::string _coin = "0";
  std::string _acc_coin = "0";

  std::string date;  // last login day, "yyyyMMdd"
  int lastLoginDays = 0;
  int offline_timestamp = 0;

  std::map<std::string, int> life;   // task counters
  std::map<std::string, int> daily;  // those of today
  ClaimedTasks claim_achievements;
  ClaimedTasks claim_dailytasks;

  int gameStartCount = 0;
  std::int64_t lastRedeemTitleTime = 0;
  int loginGameTodayTimes = 0;
  std::vector<RewardOffer> promises;  // the oldest first
  std::vector<int> orderNews;         // when those changes of orders were that the player has been told of
  bool raffleGuide_Game = false;
  int googlePlayCardID = 0;
  float totalGooglePlayCardReward = 0;
  int todayGooglePlayCardRewardCount = 0;
  bool hasRateUs = false;
  bool isPopPrivacy = false;
  bool isAgreePrivacy = false;
  int propUseCount1 = 0;
  int propUseCountInDaily = 0;

  // Carried in the record: no feature reads or changes what follows, nor some of what stands above.
  bool configFlag = true;
  std::int64_t lastQuitTimeStamp = 0;
  std::string gpCardTableName;
  int gpCardTodayGetTimes = 0;
  int gpCardCurrentLevel = 0;
  float gpCardCurrentReward = 0;
  int gpCardTotalGetTimes = 0;
  float originGpCardCurrentReward = 0;
  bool hasBackUpOriginGpCard = false;
  std::int64_t spinCooldown = 0;
  bool isUnlockSpin = false;
  bool hasLevelUpChest = false;
  bool todayHasBackToMainUI = false;
  std::vector<int> coinTaskCount;
  std::map<int, bool> dailyLevelChestDict;
  std::vector<int> ppCardAlreadyRedeemIds;
  bool hasRate = false;
  bool isAgreePrivacyNotice = false;

  FIELDS(Preferences, magicCount, magicColdCount, magicColdDuration, rocketDuration, undoCount, undoDuration,
         currentSkinFront, currentSkinBack, currentSkinBg, skinTrialDictionary, skinPurchasedList, statistic,
         exStatistic, rocketConsumeCount, spinConsumeCount, magicConsumeCount, spinRefreshTotalCount,
         spinRefreshConsumeCount, spinCount, spinColdStamp, playTipCount, playTipShowToday, fixedPartyCount,
         gamesToday, balloonDiamondsRewardTimes, gamesTotal, gamesTotalDays, outputDiamondToday,
         outputCashToday, outputDisplayDiamondToday, outputWasteOpenCount, gpCardTodayRewardCount,
         gpCardRewardCount, longTermGpCardCurrentReward, longTermGpCardCurrentIndex, comboDiamondLimit,
         diamondCoverLimit, rocketDiamondLimit, winTime, newPPCardAlreadyRedeemIds, newRedeemHistoryTime,
         isHaveRedeem, openRedeem, interstitialLimit, interstitialCloseTime, isFree, allVideo, todayIsSignIn,
         signInDays, todayVideo, allActiveDays, receiveCoinTime, receivePPCardTime, dayReceiveBigCoinTime,
         dayReceiveBigPPCardTime, daily_challenge, daily_challenge_cups, max_score, exp, level,
         level_progress, coin, acc_coin, _coin, _acc_coin, date, lastLoginDays, offline_timestamp, life,
         daily, claim_achievements, claim_dailytasks, gameStartCount, lastRedeemTitleTime,
         loginGameTodayTimes, promises, orderNews, raffleGuide_Game, googlePlayCardID,
         totalGooglePlayCardReward, todayGooglePlayCardRewardCount, configFlag, lastQuitTimeStamp,
         gpCardTableName, gpCardTodayGetTimes, gpCardCurrentLevel, gpCardCurrentReward, gpCardTotalGetTimes,
         originGpCardCurrentReward, hasBackUpOriginGpCard, spinCooldown, isUnlockSpin, hasRateUs,
         hasLevelUpChest, isPopPrivacy, isAgreePrivacy, todayHasBackToMainUI, coinTaskCount,
         dailyLevelChestDict, ppCardAlreadyRedeemIds, propUseCount1, propUseCountInDaily, hasRate,
         isAgreePrivacyNotice)
};

// As the server keeps them, also where earlier versions of the game had other names. What can't be read is
// left out, and its key noted: better a part of the record than none.
Preferences ReadPreferences(const AnyJson& stored, std::set<std::string>& unreadable);

}  // namespace velomir
