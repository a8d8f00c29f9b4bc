#include "app/cashout/trial/pay_pal_trial_model.h"

#include "app/base/events/start.h"
#include "app/session/common_data_helper.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

constexpr float kHour = 3600;

}  // namespace

void PayPalTrialModel::AddListener() {
  Listen(CtrlMsg::Game_Start, &PayPalTrialModel::OnGameStart);
}

void PayPalTrialModel::OnGameStart() {
  if (const auto& conf = CommonDataHelper::Instance()->GetLoginConf().paypal_trial)
    LogUtil::Log("[PayPalTrialModel] OnGameStart() conf:{} bytes", SerializeUtil::ToJson(*conf).size());
}

void PayPalTrialModel::SetInfo(const PayPalTrialInfo& info) {
  info_ = info;
  endTime_ = DateTimeMgr::GetServerCurrTimestamp() + GetWholeTime() - info.valid_online_time;
}

const PayPalTrialConf& PayPalTrialModel::GetConf() const {
  static const PayPalTrialConf none;
  const auto& conf = CommonDataHelper::Instance()->GetLoginConf().paypal_trial;
  return conf ? *conf : none;
}

int PayPalTrialModel::GetWholeTime() const {
  return static_cast<int>(GetConf().require_online_time * kHour);
}

bool PayPalTrialModel::IsOffered() const {
  return info_ && !info_->is_got && GetConf().first_redeem_usd > 0 &&
         CommonDataHelper::Instance()->IsGiftsSwitchOn();
}

bool PayPalTrialModel::CanRedeem() const {
  return IsOffered() && IsTimeUp() && static_cast<int>(friends.size()) >= GetConf().require_friends_count;
}

bool PayPalTrialModel::IsTimeUp() const {
  return info_ && info_->valid_online_time >= GetWholeTime();
}

bool PayPalTrialModel::HasAdvert() const {
  if (!info_ || info_->today_watchad_cnt >= GetConf().ads_daily_limit) return false;
  const auto left = static_cast<float>(GetWholeTime() - info_->valid_online_time);
  return left > GetConf().ads_cooling_time_threshold * kHour;
}

std::int64_t PayPalTrialModel::GetLastAdvertTime() const {
  return endTime_ - static_cast<std::int64_t>(GetConf().ads_cooling_time_threshold * kHour);
}

std::int64_t PayPalTrialModel::GetNextAdvertTime() const {
  return info_ ? info_->last_ad_time + GetConf().ads_cooldown_time : 0;
}

}  // namespace velomir
