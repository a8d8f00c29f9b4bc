#include "app/rewards/offline/offline_model.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/session/ads_const.h"
#include "app/session/common_data_helper.h"
#include "app/session/statistic_const.h"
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
  const auto& rows = BaseVOModel<OfflineIncomeVO>::Instance()->GetList();
  return *std::find_if(rows.begin(), rows.end() - 1,
                       [seconds](const OfflineIncomeVO& row) { return seconds < row.stage * 3600; });
}

int OfflineModel::GetIncome(int seconds) {
  constexpr float kSubscribersBonus = 0.2f;
  const OfflineIncomeVO& row = GetRow(seconds);
  const auto income =
      static_cast<int>(row.fixedIncome * static_cast<float>(seconds * row.incomeMultiple) / 100);
  if (!CommonDataHelper::Instance()->IsVipActive()) return income;
  const int bonus = static_cast<int>(static_cast<float>(income) * kSubscribersBonus);
  LogUtil::Log("本次收益VIP加成：");
  return income + bonus;
}

void OfflineModel::Return() {
  isTold = false;
  isBackFromFar_ = Now() - PrefsUtil::ReadInt(kLeftKey) > CommonDataHelper::kShortestTimeAway;
  const bool isDue = CommonDataHelper::Instance()->IsOfflineIncomeDue();
  secondsAway_ = AwaySince() > 0 ? std::clamp(Now() - AwaySince(), 0, kLongest) : 0;
  LogUtil::Log("检测中，本地时间:{} ,保存时间:{} ,离线收益时间间隔:{}", Now(), AwaySince(),
               Now() - AwaySince());
  if (!isDue) return;
  LogUtil::Log("本地时间:{} ,服务器时间:{} ,离线收益时间间隔:{}", Now(), AwaySince(), Now() - AwaySince());
  // Named by its beginning, so that two phones are paid once for it.
  RewardOffer& offer =
      Promises::Make({.scene = QMAdConst::offline,
                      .watched = StatisticConst::offline_video_ad_btn_click_success,
                      .name = GetOffer() ? GetOffer()->name : fmt::format("time away since {}", AwaySince()),
                      .source = RoundOffer::timeAway});
  offer.row = std::min(offer.row + std::exchange(secondsAway_, 0), kLongest);
  const int income = GetIncome(offer.row);
  // Newer tables may pay less than was offered before.
  if (income > offer.amount) {
    offer.amount = income;
    offer.cell = {GetRow(offer.row), "fixedIncome"};
    Promises::NoteDraw(offer);
  }
  LogUtil::Log("本次收益：");
  Play();
}

void OfflineModel::Play() {
  AwaySince() = Now() - secondsAway_;
}

void OfflineModel::Leave() {
  PrefsUtil::WriteInt(kLeftKey, Now());
  Play();
}

}  // namespace velomir
