#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <set>

#include "app/config/activity_tables.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/registry.h"
#include "app/config/round_tables.h"
#include "checks.h"
#include "server/rewards.h"

namespace velomir {
namespace {

// The game walks these ids, or asks for them.
const std::map<std::string, std::vector<int>> kNeededIds = {
    {"AppCommon", {1, 2, 3, 4}},
    {"PpCardCondition", {1}},
    {"PpCardConst", {1}},
    {"QMCheckIn", {1, 2, 3, 4, 5, 6, 7}},
    {"QMGpCardConst", {1, 2, 3, 4}},
    {"ScoreSettle", {0, 1, 2, 3}},
    {"ShareConfig", {4}},
    {"ThemeConfig", {10001, 20001, 30001}},
};
const std::set<std::string> kCountedFromOne = {"CheckIn",       "DailyChallenge", "DailyChallengeCoefficient",
                                               "FixedParty",    "LongTermReward", "EverydayDiamondNew",
                                               "OfflineIncome", "QMCheckIn"};

// Rows of Common that the game asks for by number have these places.
const std::map<std::string, int> kPlacesInCommon = {
    {"rocketTime", 7},         {"rocketTimeLimit", 8},   {"undoCountLimit", 12},
    {"undoCountTimeCool", 13}, {"crownNeedCups", 15},    {"crownRewardDiamonds", 16},
    {"spinCountLimit", 22},    {"spinRefreshLimit", 24}, {"spinCountTimeCool", 25}};

// Else what they count up to would be reached without an end.
const std::set<std::string> kAtLeastOne = {"crownNeedCups", "diamondSpreedNeedRewardTimes",
                                           "paypalSpreedNeedRewardTimes", "videosOfActiveDay"};

void CheckIds(Document& document) {
  for (const TableType& table : Tables()) {
    std::set<int> ids;
    std::set<std::string> keys;
    int place = 0;
    for (const Json& row : document.json[table.name]) {
      const int id = row.value("id", -1);
      ++place;
      if (!ids.insert(id).second) document.Complain(table.name, fmt::format("id {} comes twice", id));
      const std::string key = row.value("key", "");
      if (!key.empty() && !keys.insert(key).second) {
        document.Complain(table.name, fmt::format("the key {} comes twice", key));
      }
      if (kCountedFromOne.contains(table.name) && id != place) {
        document.Complain(table.name, fmt::format("line {} must have the id {}", place, place));
      }
    }
    if (kCountedFromOne.contains(table.name) && ids.empty()) document.Complain(table.name, "needs a line");
    const auto needed = kNeededIds.find(table.name);
    if (needed == kNeededIds.end()) continue;
    for (int id : needed->second) {
      if (!ids.contains(id))
        document.Complain(table.name, fmt::format("the line with the id {} is missing", id));
    }
  }
}

void CheckCommon(Document& document) {
  std::map<std::string, int> ids;
  const auto rows = document.Rows<CommonVO>();
  for (const CommonVO& row : rows) {
    ids[row.key] = row.id;
    if (row.value < 0) document.Complain(row, "value", "is below zero");
    if (row.value < 1 && kAtLeastOne.contains(row.key)) document.Complain(row, "value", "is at least 1");
    const bool isChance = row.key.ends_with("Rate");
    if (isChance && row.value > 1) document.Complain(row, "value", "a chance is at most 1");
    const auto place = kPlacesInCommon.find(row.key);
    if (place != kPlacesInCommon.end() && place->second != row.id) {
      document.Complain(row, "id", fmt::format("{} has the id {}", row.key, place->second));
    }
  }
  std::set<std::string> keys = {"videosOfActiveDay"};  // the server needs it
  for (const Field& constant : CommonVOStatic::Fields()) {
    keys.insert(constant.name);
    const auto row = std::ranges::find(rows, constant.name, &CommonVO::key);
    if (constant.type().kind == TypeInfo::Kind::Whole && row != rows.end() &&
        row->value != std::floor(row->value))
      document.Complain(*row, "value", "is a whole number");
  }
  for (const std::string& key : keys) {
    if (!ids.contains(key)) document.Complain(CommonVO::voName, fmt::format("the key {} is missing", key));
  }
}

void CheckDeals(Document& document) {
  for (const FixedPartyVO& row : document.Rows<FixedPartyVO>()) {
    const std::set<int> cards(row.cards.begin(), row.cards.end());
    if (row.cards.size() != 52 || cards.size() != 52 || *cards.begin() != 1 || *cards.rbegin() != 52) {
      document.Complain(row, "cards", "needs the 52 numbers from 1, each once");
    }
  }
}

template<class Row, class Number>
void CheckRange(Document& document, const Row& row, const char* column, const std::vector<Number>& range) {
  if (range.size() != 2 || range[0] <= 0 || range[0] > range[1]) {
    document.Complain(row, column, "needs two numbers above zero, the lower one first");
  }
}

// Players see cash in cents: they would be told of more or less than they get.
void CheckCents(Document& document, const BaseVO& row, const char* column, const std::vector<float>& cash) {
  const auto isWhole = [](float dollars) {
    return std::abs(dollars * 100 - std::round(dollars * 100)) < 0.001f;
  };
  if (!std::ranges::all_of(cash, isWhole)) document.Complain(row, column, "is in whole cents");
}

template<class Row>
void CheckDrawnCash(Document& document) {
  for (const Row& row : document.Rows<Row>()) {
    CheckRange(document, row, "rewardRange", row.rewardRange);
    CheckCents(document, row, "rewardRange", row.rewardRange);
    CheckCents(document, row, "spreeReward", {row.spreeReward});
    if (row.rewardRange.size() != 2) continue;
    // At one of its ends, the game draws evenly.
    const float low = row.rewardRange[0], average = row.rewardAverage, high = row.rewardRange[1];
    if (low == high ? average != low : average <= low || average >= high)
      document.Complain(row, "rewardAverage", "lies between the ends of its rewardRange");
  }
}

void CheckCash(Document& document) {
  CheckDrawnCash<GpCardVO>(document);
  CheckDrawnCash<GpCardRedeemVO>(document);
  for (const LongTermRewardVO& row : document.Rows<LongTermRewardVO>())
    CheckCents(document, row, "reward", {row.reward});
  for (const QMTaskVO& row : document.Rows<QMTaskVO>())
    CheckCents(document, row, "rewardPapal", {row.rewardPapal});
}

void CheckRanges(Document& document) {
  for (const DiamondOutputVO& row : document.Rows<DiamondOutputVO>()) {
    CheckRange(document, row, "rocketReward", row.rocketReward);
    CheckRange(document, row, "diamondCoverReward", row.diamondCoverReward);
    CheckRange(document, row, "comboReward", row.comboReward);
    CheckRange(document, row, "spreeReward", row.spreeReward);
  }
}

void CheckSkins(Document& document) {
  for (const ThemeConfigVO& row : document.Rows<ThemeConfigVO>()) {
    const bool isDefault = row.id % 10000 == 1;
    if (isDefault && row.themeType != 1)
      document.Complain(row, "themeType", "the first skin of a kind is free");
    if (row.themeType < 1 || row.themeType > 3) document.Complain(row, "themeType", "is 1, 2 or 3");
    if (row.themeType == 2 && row.themePrice >= 0) {
      document.Complain(row, "themePrice", "a price takes from the balance, so it is below zero");
    }
    if (row.themeType == 3 && row.validTime <= 0)
      document.Complain(row, "validTime", "a trial needs its minutes");
  }
}

void CheckCountries(Document& document) {
  for (const PpCardVO& row : document.Rows<PpCardVO>()) {
    const std::size_t count = row.redeemCountries.size();
    if (count == 0) document.Complain(row, "redeemCountries", "is empty");
    if (row.redeemVers.size() != count)
      document.Complain(row, "redeemVers", "needs a version for each country");
    if (row.dailyRedeemLimit.size() != count) {
      document.Complain(row, "dailyRedeemLimit", "needs a limit for each country");
    }
  }
}

void CheckTaskNames(Document& document) {
  std::map<std::string, std::string> texts;
  for (const QMLanguageVO& row : document.Rows<QMLanguageVO>()) {
    texts[row.key] = row.en;
    if (row.en.empty()) document.Complain(row, "en", "is empty");
  }
  const auto tasks = server::TaskNames();
  for (const QMTaskVO& row : document.Rows<QMTaskVO>()) {
    if (!tasks.contains(row.taskKey)) {
      document.Complain(
          row, "taskKey",
          fmt::format("server/tasks.cpp knows no {}, only {}", row.taskKey, fmt::join(tasks, ", ")));
    } else if (!texts.contains(row.taskKey)) {
      document.Complain(row, "taskKey", fmt::format("QMLanguage has no text for {}", row.taskKey));
    } else if (row.value > 1 && texts[row.taskKey].find("{0") == std::string::npos) {
      document.Complain(row, "taskKey", "its text in QMLanguage needs {0}, for the value");
    }
    if (row.type != 1 && row.type != 2) document.Complain(row, "type", "is 1 or 2");
  }
}

}  // namespace

void CheckShape(Document& document) {
  CheckIds(document);
  CheckCommon(document);
  CheckDeals(document);
  CheckRanges(document);
  CheckCash(document);
  CheckSkins(document);
  CheckCountries(document);
  CheckTaskNames(document);
}

}  // namespace velomir
