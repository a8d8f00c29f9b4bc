#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <map>
#include <set>

#include "app/config/activity_tables.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"
#include "checks.h"

namespace velomir {
namespace {

// There is a picture for each number of diamonds that a card can pay.
constexpr int kMostDiamondsOfCard = 20;

int CountInPool(float rate) {
  return static_cast<int>(rate * 100);
}

// The wheel pays any amount that a slice prints and no other.
void CheckWheel(Document& document) {
  std::map<int, int> extras;
  for (const SpinNewExtraVO& row : document.Rows<SpinNewExtraVO>())
    extras[row.propID] += CountInPool(row.rate);
  std::map<int, int> propTypes;
  std::set<int> types;
  for (const PropVO& row : document.Rows<PropVO>()) {
    propTypes[row.id] = row.type;
    // Texts and the economy know props by their id.
    if (!types.insert(row.type).second) document.Complain(row, "type", "another prop is the same");
  }

  int chances = 0;
  const auto slices = document.Rows<SpinNewVO>();
  for (const SpinNewVO& row : slices) {
    chances += CountInPool(row.rate);
    if (row.rewardRandom != std::vector{row.showLowLimit, row.showUpLimit + 1}) {
      document.Complain(row, "rewardRandom",
                        fmt::format("the slice prints {}~{}, so this is {};{}", row.showLowLimit,
                                    row.showUpLimit, row.showLowLimit, row.showUpLimit + 1));
    }
    if (row.rewardUpLimit != row.showUpLimit)
      document.Complain(row, "rewardUpLimit", "is not what the slice prints");
    const int type = propTypes[row.propID];
    if (type != PropVO::kCoins && type != PropVO::kDiamonds && type != PropVO::kRocketTime &&
        type != PropVO::kWands)
      document.Complain(row, "propID", "this prop can't be won");
    if (extras[row.propID] == 0)
      document.Complain(row, "propID", "SpinNewExtra has nothing to add to this prop");
  }
  if (slices.size() != 8) document.Complain(SpinNewVO::voName, "the wheel has eight slices");
  if (chances != 100)
    document.Complain(SpinNewVO::voName, fmt::format("the rates add up to {}, not to 1", chances / 100.));
}

// Whole minutes are offered, and no more than can be saved up.
void CheckRocket(Document& document) {
  const auto rows = document.Rows<BalloonVO>();
  if (rows.empty()) document.Complain(BalloonVO::voName, "the rocket needs an offer");
  for (const BalloonVO& row : rows) {
    if (row.reward < 120 || row.reward % 60 != 0)
      document.Complain(row, "reward", "is whole minutes, from two on");
    if (CountInPool(row.rate) == 0) document.Complain(row, "rate", "never comes");
  }
}

void CheckDays(Document& document) {
  for (const CheckInVO& row : document.Rows<CheckInVO>())
    if (row.reward <= 0) document.Complain(row, "reward", "is nothing");
  const auto days = document.Rows<QMCheckInVO>();
  if (days.size() != 7) document.Complain(QMCheckInVO::voName, "the daily reward has seven days");
  for (const QMCheckInVO& row : days) {
    if (row.reward <= 0) document.Complain(row, "reward", "is nothing");
    if (row.rewardBlackList <= 0) document.Complain(row, "rewardBlackList", "is nothing");
  }
}

// A day asks for won rounds: some, and no more than can be played on it.
void CheckChallenges(Document& document) {
  const int levels = static_cast<int>(document.json["DailyChallengeCoefficient"].size());
  for (const DailyChallengeVO& row : document.Rows<DailyChallengeVO>()) {
    const int target = row.param * (row.coefficient ? row.coefficient : levels);
    if (target < 1 || target > 5) document.Complain(row, "param", "asks for 1 to 5 won rounds");
    if (row.coefficient > levels) document.Complain(row, "coefficient", "there is no such reward");
  }
}

void CheckMilestones(Document& document) {
  int wins = 0;
  const auto rows = document.Rows<LongTermRewardVO>();
  for (const LongTermRewardVO& row : rows) {
    if (row.winTimes <= wins) document.Complain(row, "winTimes", "must be above the one before");
    if (row.reward <= 0) document.Complain(row, "reward", "is nothing");
    wins = row.winTimes;
  }
  if (rows.size() != 16) document.Complain(LongTermRewardVO::voName, "needs four stages of four lines");
}

void CheckTasks(Document& document) {
  std::map<std::pair<int, std::string>, int> steps;
  for (const QMTaskVO& row : document.Rows<QMTaskVO>()) {
    int& last = steps[{row.type, row.taskKey}];
    if (row.value <= last) document.Complain(row, "value", "must be above the step before");
    if (row.reward <= 0) document.Complain(row, "reward", "is nothing");
    if (row.rewardPapal <= 0) document.Complain(row, "rewardPapal", "is nothing");
    last = row.value;
  }
}

void CheckCardsPlayed(Document& document) {
  for (const EverydayDiamondNewVO& row : document.Rows<EverydayDiamondNewVO>()) {
    for (const auto& [column, reward] : {std::pair("showCoverReward", row.showCoverReward),
                                         std::pair("pushCoverReward", row.pushCoverReward)}) {
      if (reward < 1 || reward * 2 > kMostDiamondsOfCard) {
        document.Complain(row, column,
                          fmt::format("is 1 to {}: doubled, it needs its picture", kMostDiamondsOfCard / 2));
      }
    }
  }
}

// Rewards must not shrink while a player comes closer to the goal, nor after the first payment.
template<class Row>
float CheckCashRewards(Document& document, float cap, float least) {
  float level = 0;
  for (const Row& row : document.Rows<Row>()) {
    if (row.level <= level) document.Complain(row, "level", "must be above the one before");
    if (row.rewardAverage < least) document.Complain(row, "rewardAverage", "rewards must not shrink");
    if (row.probability <= 0) document.Complain(row, "probability", "rewards would end here");
    level = row.level;
    least = std::max(least, row.rewardAverage);
  }
  if (level < cap) document.Complain(Row::voName, fmt::format("no line holds for balances up to ${}", cap));
  return least;
}

void CheckCashOut(Document& document) {
  float cap = 0;
  for (const QMGpCardConstVO& row : document.Rows<QMGpCardConstVO>()) {
    if (row.id == 1) SerializeUtil::ToObject(row.staticValue.text, cap);
  }
  std::set<int> amounts;
  for (const PpCardVO& row : document.Rows<PpCardVO>()) {
    if (!amounts.insert(row.reward).second)
      document.Complain(row, "reward", "cards are told apart by their amounts");
    if (row.reward >= cap)
      document.Complain(row, "reward", fmt::format("cash ends at ${}, below this card", cap));
    if (row.provider.empty()) document.Complain(row, "provider", "is what players and orders name");
  }
  for (const PpCardConditionVO& row : document.Rows<PpCardConditionVO>()) {
    if (!amounts.contains(row.paypalAccount))
      document.Complain(row, "paypalAccount", "no card has this amount");
  }
  const float first = CheckCashRewards<GpCardVO>(document, cap, 0);
  CheckCashRewards<GpCardRedeemVO>(document, cap, first);
}

void CheckDiamondRewards(Document& document) {
  const auto rows = document.Rows<DiamondOutputVO>();
  if (rows.empty() || rows.back().diamondInterval < static_cast<float>(std::numeric_limits<int>::max())) {
    document.Complain(DiamondOutputVO::voName, "the last line must hold for any balance");
  }
}

}  // namespace

void CheckPromises(Document& document) {
  CheckWheel(document);
  CheckRocket(document);
  CheckDays(document);
  CheckChallenges(document);
  CheckMilestones(document);
  CheckTasks(document);
  CheckCardsPlayed(document);
  CheckCashOut(document);
  CheckDiamondRewards(document);
}

}  // namespace velomir
