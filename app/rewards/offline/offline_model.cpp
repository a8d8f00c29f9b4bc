#include "app/rewards/offline/offline_model.h"

#include <algorithm>

#include "app/session/common_data_helper.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr const char* kLeftKey = "Offline_left";  // when the player last left, paid or not

int Now() {
  return static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
}
int& AwaySince() {
  return PreferencesMgr::Instance()->offline_timestamp;
}

}  // namespace

const OfflineIncomeVO& OfflineModel::GetRow(int seconds) {
  const auto& rows = VOModel<OfflineIncomeVO>::Instance()->GetList();
  return *std::find_if(rows.begin(), rows.end() - 1,
                       [seconds](const OfflineIncomeVO& row) { return seconds < row.stage * 3600; });
}

int OfflineModel::GetIncome(int seconds) {
  constexpr float subscribersShare = 1.2f;
  const OfflineIncomeVO& row = GetRow(seconds);
  const float income = row.fixedIncome * static_cast<float>(seconds * row.incomeMultiple) / 100;
  return static_cast<int>(CommonDataHelper::Instance()->IsVipActive() ? income * subscribersShare : income);
}

// A moment in another app, or a new start after it, brings no new offer, but what is open stays open.
void OfflineModel::Return() {
  const bool isDue = CommonDataHelper::Instance()->IsOfflineIncomeDue();
  secondsAway_ = isDue ? std::min(Now() - AwaySince(), kLongest) : 0;
  isBackFromFar_ = Now() - PrefsUtil::ReadInt(kLeftKey) > CommonDataHelper::kShortestTimeAway;
}

void OfflineModel::Play() {
  AwaySince() = Now() - secondsAway_;
}

void OfflineModel::Leave() {
  PrefsUtil::WriteInt(kLeftKey, Now());
  Play();
}

void OfflineModel::TakePaid() {
  secondsAway_ = 0;
  AwaySince() = Now();
}

}  // namespace velomir
