#include <algorithm>
#include <set>

#include "server/joining.h"

namespace velomir::server {
namespace {

Json Own(const Json& account, const Json&) {
  return account;
}

// The higher number, the later time, what has happened.
Json Best(const Json& account, const Json& guest) {
  return std::max(account, guest);
}

Json AgreedByBoth(const Json& account, const Json& guest) {
  return std::min(account, guest);
}

// 0 stands for none.
Json Least(const Json& account, const Json& guest) {
  return account == 0 || (guest != 0 && guest < account) ? guest : account;
}

Json Added(const Json& account, const Json& guest) {
  if (!account.is_number() || !guest.is_number()) return account;
  if (account.is_number_integer() && guest.is_number_integer())
    return account.get<int64_t>() + guest.get<int64_t>();
  return account.get<double>() + guest.get<double>();
}

// For those that begin a day with 1.
Json SumFromOne(const Json& account, const Json& guest) {
  return Added(Added(account, guest), -1);
}

void AddAll(Json& all, const Json& guest) {
  if (all.is_array() && guest.is_array()) {
    const std::set<Json> known(all.begin(), all.end());  // they can be long
    for (const Json& one : guest)
      if (!known.contains(one)) all.push_back(one);
  }
  if (!all.is_object() || !guest.is_object()) return;
  for (const auto& [key, value] : guest.items()) {
    const auto own = all.find(key);
    if (own == all.end())
      all[key] = value;
    else
      AddAll(*own, value);
  }
}

// What is in one of the lists or maps.
Json All(const Json& account, const Json& guest) {
  Json all = account;
  AddAll(all, guest);
  return all;
}

// Each once, by the name of the request that pays it.
Json Promises(const Json& account, const Json& guest) {
  Json promises = account.is_array() ? account : Json::array();
  std::set<std::string> names;
  for (const Json& promise : promises) names.insert(NameOfPromise(promise));
  if (!guest.is_array()) return promises;
  for (const Json& promise : guest)
    if (names.insert(NameOfPromise(promise)).second) promises.push_back(promise);
  return promises;
}

using Joining = Json (*)(const Json&, const Json&);

// Of tasks. Some keep a best result.
Json JoinCounters(const Json& account, const Json& guest, Joining join) {
  constexpr std::string_view kBests[] = {"Top_Score_Reaches_N", "Reach_Top_Score_N", "Invite_N_Friends"};
  Json counters = All(account, guest);
  if (!guest.is_object()) return counters;
  for (const auto& [key, value] : guest.items())
    if (account.contains(key))
      counters[key] = (std::ranges::count(kBests, key) ? Best : join)(account[key], value);
  return counters;
}
Json Counters(const Json& account, const Json& guest) {
  return JoinCounters(account, guest, Added);
}
Json HigherCounters(const Json& known, const Json& brought) {
  return JoinCounters(known, brought, Best);
}

// By date. Each counts as far as the better one has come.
Json Challenges(const Json& account, const Json& guest) {
  const auto getProgress = [](const Json& record) {
    if (!record.is_object()) return std::pair(0., 0.);
    return std::pair(record.value("state", 0.), record.value("challengeProgress", 0.));
  };
  Json challenges = All(account, guest);
  if (!guest.is_object()) return challenges;
  for (const auto& [date, record] : guest.items())
    if (account.contains(date))
      challenges[date] = std::max(account[date], record, [&](auto& one, auto& other) {
        return getProgress(one) < getProgress(other);
      });
  return challenges;
}

Json JoinRounds(const Json& account, const Json& guest, Joining join) {
  if (!account.is_object() || !guest.is_object()) return account;
  Json rounds = account;
  for (const char* name : {"wonCount", "failedCount", "playedCount"})
    rounds[name] = join(account.value(name, Json(0)), guest.value(name, Json(0)));
  const double played = rounds["playedCount"].is_number() ? rounds["playedCount"].get<double>() : 0;
  if (played > 0) rounds["winRate"] = rounds["wonCount"].get<double>() / played;
  for (const char* name : {"fastestTime", "fewestMoves"})
    rounds[name] = Least(account.value(name, Json(0)), guest.value(name, Json(0)));
  return rounds;
}
Json Rounds(const Json& account, const Json& guest) {
  return JoinRounds(account, guest, Added);
}
Json MoreRounds(const Json& known, const Json& brought) {
  return JoinRounds(known, brought, Best);
}

const std::map<std::string_view, PreferenceJoining> kJoinings = {
    // Props and their pauses
    {"magicCount", {Added}},
    {"magicColdCount", {Best}},
    {"magicColdDuration", {Best}},
    {"rocketDuration", {Added}},
    {"undoCount", {Best}},
    {"undoDuration", {Best}},
    {"rocketConsumeCount", {SumFromOne, kServersDay}},
    {"spinConsumeCount", {SumFromOne, kServersDay}},
    {"magicConsumeCount", {SumFromOne, kServersDay}},
    {"spinRefreshConsumeCount", {SumFromOne, kServersDay}},
    {"spinRefreshTotalCount", {Added}},
    {"spinCount", {Best}},
    {"spinColdStamp", {Best}},

    // Themes
    {"currentSkinFront", {Own}},
    {"currentSkinBack", {Own}},
    {"currentSkinBg", {Own}},
    {"skinTrialDictionary", {All}},
    {"skinPurchasedList", {All}},

    // Rounds, tasks, challenges
    {"statistic", {Rounds}},
    {"exStatistic", {Rounds}},
    {"max_score", {Best}},
    {"winTime", {Added}},
    {"gamesToday", {Added, kServersDay}},
    {"gamesTotal", {Added}},
    {"gamesTotalDays", {Added}},
    {"fixedPartyCount", {Best}},
    {"life", {Counters}},
    {"daily", {Counters, kDate}},
    {"claim_achievements", {All}},
    {"claim_dailytasks", {All, kDate}},
    {"daily_challenge", {Challenges}},
    {"daily_challenge_cups", {Added}},
    {"exp", {Best}},
    {"level", {Best}},
    {"level_progress", {Best}},
    {"coin", {Added}},
    {"acc_coin", {Added}},
    {"_coin", {Own}},
    {"_acc_coin", {Own}},

    // Diamonds and cash that were earned in rounds
    {"outputDiamondToday", {Added, kServersDay}},
    {"outputCashToday", {Added, kServersDay}},
    {"outputDisplayDiamondToday", {Added, kServersDay}},
    {"outputWasteOpenCount", {Added, kServersDay}},
    {"balloonDiamondsRewardTimes", {Added}},
    {"comboDiamondLimit", {Added, kServersDay}},
    {"diamondCoverLimit", {Added, kServersDay}},
    {"rocketDiamondLimit", {Added, kServersDay}},
    {"receiveCoinTime", {Added}},
    {"receivePPCardTime", {Added}},
    {"dayReceiveBigCoinTime", {Added, kServersDay}},
    {"dayReceiveBigPPCardTime", {Added, kServersDay}},
    {"gpCardTodayRewardCount", {Added, kServersDay}},
    {"gpCardRewardCount", {Added}},
    {"longTermGpCardCurrentReward", {Best}},
    {"longTermGpCardCurrentIndex", {Best}},
    {"isFree", {Best}},

    // What was redeemed
    {"newPPCardAlreadyRedeemIds", {All}},
    {"newRedeemHistoryTime", {All}},
    {"isHaveRedeem", {Best}},
    {"openRedeem", {Best}},
    {"lastRedeemTitleTime", {Best}},
    {"todayGooglePlayCardRewardCount", {Added, kServersDay}},

    {"promises", {Promises}},

    // Days
    {"date", {Best}},
    {"lastLoginDays", {Added}},      // like those that the server has counted: signing in begins no new day
    {"offline_timestamp", {Least}},  // whoever has waited longer
    {"gameStartCount", {Best}},
    {"loginGameTodayTimes", {Best, kDate}},
    {"todayIsSignIn", {Own}},
    {"signInDays", {Best}},

    // What was shown
    {"orderNews", {All}},
    {"playTipCount", {Best}},
    {"playTipShowToday", {Best, kServersDay}},
    {"raffleGuide_Game", {Best}},
    {"interstitialLimit", {Added, kServersDay}},
    {"interstitialCloseTime", {Best}},
    {"hasRateUs", {Best}},
    {"hasRate", {Best}},
    {"isPopPrivacy", {Best}},
    {"isAgreePrivacy", {AgreedByBoth}},
    {"isAgreePrivacyNotice", {Best}},

    // The server counts these itself.
    {"allVideo", {Own}},
    {"todayVideo", {Own}},
    {"allActiveDays", {Own}},
    {"propUseCount1", {Own}},
    {"googlePlayCardID", {Own}},
    {"totalGooglePlayCardReward", {Own}},

    // Of earlier versions
    {"configFlag", {Own}},
    {"lastQuitTimeStamp", {Own}},
    {"gpCardTableName", {Own}},
    {"gpCardTodayGetTimes", {Own}},
    {"gpCardCurrentLevel", {Own}},
    {"gpCardCurrentReward", {Own}},
    {"gpCardTotalGetTimes", {Own}},
    {"originGpCardCurrentReward", {Own}},
    {"hasBackUpOriginGpCard", {Own}},
    {"spinCooldown", {Own}},
    {"isUnlockSpin", {Own}},
    {"hasLevelUpChest", {Own}},
    {"todayHasBackToMainUI", {Own}},
    {"coinTaskCount", {Own}},
    {"dailyLevelChestDict", {Own}},
    {"ppCardAlreadyRedeemIds", {Own}},
    {"propUseCountInDaily", {Own}},
};

const std::map<std::string_view, PreferenceJoining> kReturned = {
    {"statistic", {MoreRounds}},
    {"exStatistic", {MoreRounds}},
    {"max_score", {Best}},
    {"winTime", {Best}},
    {"gamesTotal", {Best}},
    {"life", {HigherCounters}},
    {"daily", {HigherCounters, kDate}},

    // What was collected, or is still promised
    {"claim_achievements", {All}},
    {"claim_dailytasks", {All, kDate}},
    {"daily_challenge", {Challenges}},
    {"longTermGpCardCurrentReward", {Best}},
    {"longTermGpCardCurrentIndex", {Best}},
    {"gpCardRewardCount", {Best}},
    {"skinTrialDictionary", {All}},
    {"promises", {Promises}},
    // What the player has used up on the other phone meanwhile comes back with it. Videos have paid for
    // these, so that is better than to lose what was earned here.
    {"magicCount", {Best}},
    {"rocketDuration", {Best}},

    // What has a limit of the day
    {"rocketConsumeCount", {Best, kServersDay}},
    {"spinConsumeCount", {Best, kServersDay}},
    {"magicConsumeCount", {Best, kServersDay}},
    {"spinRefreshConsumeCount", {Best, kServersDay}},
    {"outputDiamondToday", {Best, kServersDay}},
    {"comboDiamondLimit", {Best, kServersDay}},
    {"diamondCoverLimit", {Best, kServersDay}},
    {"rocketDiamondLimit", {Best, kServersDay}},
    {"dayReceiveBigCoinTime", {Best, kServersDay}},
    {"dayReceiveBigPPCardTime", {Best, kServersDay}},
    {"gpCardTodayRewardCount", {Best, kServersDay}},
};

}  // namespace

std::string NameOfPromise(const Json& promise) {
  const Json name = promise.is_object() ? promise.value("name", Json()) : Json();
  return name.is_string() ? name.get<std::string>() : "";
}

const std::map<std::string_view, PreferenceJoining>& PreferenceJoinings() {
  return kJoinings;
}

const std::map<std::string_view, PreferenceJoining>& ReturnedPreferences() {
  return kReturned;
}

}  // namespace velomir::server
