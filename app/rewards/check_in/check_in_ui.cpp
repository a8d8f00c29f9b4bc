#include "app/rewards/check_in/check_in_ui.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/balances.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/rewards/check_in/check_in_helper.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/promises.h"
#include "app/session/spending.h"
#include "app/session/statistic_const.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

int GetDayState(const CheckInVO& day) {
  if (day.id <= CheckInHelper::GetDisplayedDays()) return GiftDayCom::State::done;
  if (&day == CheckInHelper::GetToday()) return GiftDayCom::State::today;
  return CheckInHelper::IsBonus(day) ? GiftDayCom::State::bonus : GiftDayCom::State::later;
}

bool IsForVideo() {
  return CheckInHelper::GetNextDayAdType() == CheckInAdType::Video;
}

Gain FindCheckInGain() {
  if (!CommonDataHelper::Instance()->IsCheckInDue()) return Gain::none;
  return IsForVideo() ? Gain::video : Gain::free;
}

}  // namespace

void CheckInUI::OnBind() {
  Dialog::OnBind();
  Com().btn_close->onClick.Add({this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
  Com().btn_get->onClick.Add({this, [] { Find<CheckInUICtrl>()->OnCheckInClick(); }});
  Spending::Instance()->AddSpender(*Com().btn_get);
}

void CheckInUI::Refresh() {
  using Today = CheckInComponent::Today;
  const CheckInVO* today = CheckInHelper::GetToday();
  Com().cont_today->Select(!today                            ? Today::over
                           : CheckInHelper::IsTodayChecked() ? Today::taken
                                                             : Today::open);
  if (today) Com().btn_get->SetText(GetText("Gift_Claim", today->reward));
  Com().btn_get->SetPicture(IsForVideo() ? "icon/play_ink" : "icon/gem");
  RefreshDays();
  ShowNext();
}

void CheckInUI::RefreshDays() {
  const int done = CheckInHelper::GetDisplayedDays(), count = CheckInHelper::GetDayCount();
  Com().text_days->SetText(WriteProgress(done, count));
  Com().bar_days->SetValue(100.f * static_cast<float>(done) / static_cast<float>(std::max(1, count)));
  std::vector<GiftDay> days;
  for (const CheckInVO& day : BaseVOModel<CheckInVO>::Instance()->GetList()) {
    days.push_back({.number = day.id, .reward = day.reward, .state = GetDayState(day)});
  }
  days_.Show(*Com().list_days, days);
}

void CheckInUI::ShowNext() {
  const CheckInVO* bonus = CheckInHelper::GetNextBonus();
  Com().gp_bonus->SetVisible(bonus != nullptr);
  if (bonus) {
    Com().text_bonus->SetText(
        GetText(bonus->video ? "CheckIn_Bonus_Video" : "CheckIn_Bonus", bonus->reward, bonus->id));
  }
  if (IsForVideo()) ShowDiamondOutlook(*Com().text_bonus);
  countdown_.Stop();
  const CheckInVO* tomorrow = CheckInHelper::GetTomorrow();
  if (!tomorrow) {
    const bool isOver = CheckInHelper::IsTodayChecked();
    return Com().text_next->SetText(GetText(isOver ? "CheckIn_Over" : "CheckIn_Last"));
  }
  const std::string reward = GetText("Gift_Diamonds", WriteNumber(tomorrow->reward));
  // Who leaves a day that takes a video finds the same one tomorrow.
  if (!CheckInHelper::IsTodayChecked() && IsForVideo())
    return Com().text_next->SetText(GetText("Gift_Then", reward));
  countdown_.Show(*Com().text_next, GetText("Gift_Next", reward, "{}"), DateTimeMgr::GetServerNextDay());
}

void CheckInUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg::C_OpenCheckInUI, {.findGain = &FindCheckInGain});
  Listen(CtrlMsg::OpenCheckIn, &CheckInUICtrl::OpenUI);
  Doors::Add(CtrlMsg::OpenCheckIn, {[] { return CommonDataHelper::Instance()->IsCheckInDue(); }});
  Listen(CtrlMsg::Info_Updated, &CheckInUICtrl::OnInfoUpdated);
  PaidVideos::Instance()->SetReward(QMAdConst::CHECKIN, {this, &CheckInUICtrl::SendCheckIn});
}

// Also when a new day has begun.
void CheckInUICtrl::OnInfoUpdated() {
  if (IsOpen()) ui->Refresh();
}

void CheckInUICtrl::OnCheckInClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::checkin_ui_checkin_btn_click);
  if (!IsForVideo()) return SendCheckIn();
  // Two phones may show the day's video, and are paid once.
  const std::string name = fmt::format("check-in until {}", DateTimeMgr::GetServerNextDay());
  PaidVideos::Instance()->Watch(Promises::Make({.scene = QMAdConst::CHECKIN, .name = name}),
                                {this, &CheckInUICtrl::OnCheckInVideoResult});
}

void CheckInUICtrl::OnCheckInVideoResult(bool isWatched) {
  if (isWatched) return;
  ChannelMgr::Instance()->SendEventParam(StatisticConst::checkin_ui_checkin_btn_click_video_failed,
                                         "CheckIn");
}

void CheckInUICtrl::SendCheckIn() {
  Spending::Instance()->CarryOut(C2S_daily_check_in(), this, &CheckInUICtrl::OnCheckInReply);
}

void CheckInUICtrl::OnCheckInReply(const S2C_daily_check_in& reply) {
  if (!reply.err.empty() || !reply.data) {
    return ChannelMgr::Instance()->SendEvent(StatisticConst::checkin_ui_checkin_btn_click_failed);
  }
  CloseUI({});
  Celebrations::OpenCongratulation(reply.data->credit,
                                   Callback<>::Detached([] { Raise(CtrlMsg::NextGameStartProcess); }));
}

}  // namespace velomir
