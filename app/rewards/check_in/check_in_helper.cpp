#include "app/rewards/check_in/check_in_helper.h"

#include <algorithm>

#include "app/session/info_model.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

const BaseVOModel<CheckInVO>& Days() {
  return *BaseVOModel<CheckInVO>::Instance();
}

BasicDailyCheckIn State() {
  return Find<InfoModel>()->GetBasic().daily_check_in.value_or(BasicDailyCheckIn{});
}

}  // namespace

int CheckInHelper::GetDayCount() {
  return Days().GetCount();
}
int CheckInHelper::GetDisplayedDays() {
  const BasicDailyCheckIn state = State();
  return std::min(state.day + (state.next_time != 0 ? 1 : 0), GetDayCount());
}
bool CheckInHelper::IsTodayChecked() {
  return State().next_time != 0 || !GetToday();
}

const CheckInVO* CheckInHelper::GetToday() {
  return Days().GetVO(State().day + 1);
}
const CheckInVO* CheckInHelper::GetTomorrow() {
  return Days().GetVO(State().day + 2);
}

const CheckInVO* CheckInHelper::GetNextBonus() {
  const auto& days = Days().GetList();
  const auto bonus = std::ranges::find_if(
      days, [today = State().day + 1](const CheckInVO& day) { return day.id > today && IsBonus(day); });
  return bonus == days.end() ? nullptr : &*bonus;
}
bool CheckInHelper::IsBonus(const CheckInVO& day) {
  return day.reward > Days().GetList().front().reward;
}

CheckInAdType CheckInHelper::GetNextDayAdType() {
  const CheckInVO* today = GetToday();
  if (!today || today->video + today->interstitial != 1) return CheckInAdType::Null;
  return today->video ? CheckInAdType::Video : CheckInAdType::interstitial;
}

}  // namespace velomir
