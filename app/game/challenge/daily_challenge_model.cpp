#include "app/game/challenge/daily_challenge_model.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "app/config/item_tables.h"
#include "app/game/challenge/date_draw.h"
#include "app/session/common_data_helper.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

namespace chrono = std::chrono;

std::string GetDate(chrono::year_month_day day) {
  return fmt::format("{:04}{:02}{:02}", int(day.year()), unsigned(day.month()), unsigned(day.day()));
}

// The same for everybody who has the same tables.
DailyChallengeRecord CreateChallengeRecord(const std::string& date) {
  DateDraw draw(std::stoi(date));
  const auto& challenges = *BaseVOModel<DailyChallengeVO>::Instance();
  const DailyChallengeVO& row = *challenges.GetVOByIndex(draw.Pick(challenges.GetCount()) - 1);
  const int levels = BaseVOModel<DailyChallengeCoefficientVO>::Instance()->GetCount();
  return {.challengeId = row.id,
          .param = row.param,
          .coefficientId = row.coefficient > 0 ? row.coefficient : draw.Pick(levels)};
}

}  // namespace

std::string DailyChallengeModel::GetToday() {
  return DateTimeMgr::DateTimeToYYYYMMDD(DateTimeMgr::GetServerCurrDateTime());
}

void DailyChallengeModel::RefreshChallengeRecords() {
  const DateTime now = DateTimeMgr::GetServerCurrDateTime();
  const auto thisMonth = chrono::year(now.year) / now.month;
  const chrono::sys_days first = (thisMonth - chrono::months(1)) / 1, today = thisMonth / now.day;
  auto& records = PreferencesMgr::Instance()->daily_challenge;
  std::erase_if(records, [oldest = GetDate(first), played = GetPlayingDay()](const auto& record) {
    return record.first < oldest && record.second.state != State::won && record.first != played;
  });
  // A journey to the west adds no earlier one.
  const int joined = CommonDataHelper::Instance()->GetLoginData().reg_time;
  const std::string firstOfPlayer = records.empty()
                                        ? DateTimeMgr::DateTimeToYYYYMMDD(DateTimeMgr::GetDateTime(joined))
                                        : records.begin()->first;
  for (chrono::sys_days day = first; day <= today; day += chrono::days(1)) {
    const std::string date = GetDate(day);
    if (date >= firstOfPlayer && !records.contains(date)) records[date] = CreateChallengeRecord(date);
  }
}

DailyChallengeRecord* DailyChallengeModel::GetRecord(const std::string& date) {
  auto& records = PreferencesMgr::Instance()->daily_challenge;
  const auto found = records.find(date);
  return found == records.end() ? nullptr : &found->second;
}

std::string DailyChallengeModel::FindWaiting() {
  for (const auto& [date, record] : PreferencesMgr::Instance()->daily_challenge) {
    if (record.state == State::won) return date;
  }
  return {};
}

DailyChallengeModel::Reward DailyChallengeModel::GetReward(const std::string& date) {
  const DailyChallengeRecord& record = *GetRecord(date);
  const auto& levels = *BaseVOModel<DailyChallengeCoefficientVO>::Instance();
  const auto& row = *levels.GetVOByIndex(std::clamp(record.coefficientId, 1, levels.GetCount()) - 1);
  const bool isOnTime = date == (record.state == State::open ? GetToday() : record.playDate);
  if (isOnTime) return {row, "reward", row.reward};
  return {row, "agoReward", row.agoReward};
}

void DailyChallengeModel::Play(const std::string& date) {
  playingDay_ = date;
  WriteLocalStorage(Begun{date});
}

std::string DailyChallengeModel::GetPlayingDay() {
  if (!playingDay_.empty()) return playingDay_;
  const std::string day = ReadLocalStorage<Begun>().value_or(Begun()).day;
  const DailyChallengeRecord* record = GetRecord(day);
  if (record && record->state != State::taken) playingDay_ = day;
  return playingDay_;
}

void DailyChallengeModel::CountWin() {
  if (DailyChallengeRecord* record = GetRecord(GetPlayingDay())) ++record->challengeProgress;
}

int DailyChallengeModel::GetMissingWins(const std::string& date) {
  const DailyChallengeRecord& record = *GetRecord(date);
  return std::max(0, std::max(1, record.GetTarget()) - record.challengeProgress);
}

void DailyChallengeModel::FinishPlayed() {
  DailyChallengeRecord& record = *GetRecord(GetPlayingDay());
  record.state = State::won;
  record.playDate = GetToday();
}

}  // namespace velomir
