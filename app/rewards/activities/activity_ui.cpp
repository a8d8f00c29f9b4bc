#include "app/rewards/activities/activity_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/check_in.h"
#include "app/base/events/invite.h"
#include "app/base/events/sign_in.h"
#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/rewards/check_in/check_in_helper.h"
#include "app/rewards/sign_in/sign_in_ui.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/own_pages.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

// For those whom it didn't greet, or who closed it.
Activity MakeSignIn() {
  const GiftDay today = SignInUI::FindToday();
  return {.name = GetText("Activity_SignIn"),
          .remark = GetText("Activity_Today"),
          .amount = "+" + today.GetAmount(),
          .picture = today.GetPicture(),
          .open = [] {
            Raise(UICtrlMsg::ActivityUI_Close);
            // It may have been taken on another phone meanwhile.
            if (CommonDataHelper::Instance()->IsSignInDue()) Raise(CtrlMsg::OpenSignIn);
          }};
}

Activity MakeCheckIn() {
  const bool isTaken = CheckInHelper::IsTodayChecked();
  const CheckInVO* next = isTaken ? CheckInHelper::GetTomorrow() : CheckInHelper::GetToday();
  const char* const remark = !next ? "Activity_Over" : isTaken ? "Activity_Tomorrow" : "Activity_Days_Left";
  const int daysLeft = CheckInHelper::GetDayCount() - CheckInHelper::GetDisplayedDays();
  return {.name = GetText("Activity_CheckIn"),
          .remark = GetText(remark, daysLeft),
          .amount = next ? "+" + WriteNumber(next->reward) : "",
          .open = [] { Raise(UICtrlMsg::C_OpenCheckInUI); },
          .isOpen = next != nullptr};
}

Activity MakeInvitation() {
  return {.name = GetText("Activity_Invite"),
          .remark = GetText("Activity_Invite_When"),
          .amount = "+" + WriteNumber(AppCommonVOStatic::Get().InviteReward),
          .open = [] { Raise(UICtrlMsg::C_OpenInviteUI); }};
}

Activity MakeTrialCard() {
  return {.name = GetText("Activity_Trial"),
          .remark = GetText("Activity_Trial_When"),
          .amount = GetMoneyText(Find<PayPalTrialModel>()->GetConf().first_redeem_usd),
          .picture = "icon/cash",
          .open = [] {
            Raise(UICtrlMsg::ActivityUI_Close);
            Raise(UICtrlMsg::PayPalTrialUI_Open);
          }};
}

// What a page is about.
const char* GetPagePicture(const ShareConfigVO& page) {
  constexpr std::pair<std::string_view, const char*> kPictures[] = {{"Facebook", "icon/people"},
                                                                    {"Instagram", "icon/camera"},
                                                                    {"Twitter", "icon/message"},
                                                                    {"Youtube", "icon/play"}};
  const auto* const found =
      std::ranges::find(kPictures, page.jump, [](const auto& one) { return one.first; });
  return found == std::end(kPictures) ? "icon/globe" : found->second;
}

constexpr std::tuple kActivityWays{
    Way{&MakeSignIn, CtrlMsg::OpenSignIn}, Way{&MakeCheckIn, UICtrlMsg::C_OpenCheckInUI},
    Way{&MakeTrialCard, UICtrlMsg::PayPalTrialUI_Open}, Way{&MakeInvitation, UICtrlMsg::C_OpenInviteUI}};

Gain FindActivityGain() {
  return Doors::FindGain(kActivityWays);
}

std::vector<Activity> ListActivities() {
  std::vector<Activity> activities;
  const auto list = [&](const auto& way) {
    if (!Doors::IsOpen(way.event)) return;
    activities.push_back(way.button());
    activities.back().gain = Doors::FindGain(way.event);
  };
  std::apply([&](const auto&... way) { (list(way), ...); }, kActivityWays);
  for (const ShareConfigVO& row : VOModel<ShareConfigVO>::Instance()->GetList()) {
    activities.push_back({.name = GetText(row.jump),
                          .remark = GetText("Activity_Page"),
                          .picture = GetPagePicture(row),
                          .page = row.androidLink});
  }
  return activities;
}

}  // namespace

void ActivityItem::AddListeners() {
  component->btn_go->onClick.Add({this, &ActivityItem::OnGoClick});
}

void ActivityItem::Refresh() {
  const Activity& activity = *data.Get<Activity>();
  component->SetText(activity.name);
  component->text_days->SetText(activity.remark);
  component->cont_kind->Select(!activity.page.empty());
  component->prize->SetText(activity.amount);
  component->prize->SetPicture(activity.picture);
  component->emblem->SetPicture(activity.picture);
  component->btn_go->SetEnabled(activity.isOpen);
  component->redPoint->Select(static_cast<int>(activity.gain));
}

void ActivityItem::OnGoClick() {
  const Activity& activity = *data.Get<Activity>();
  activity.page.empty() ? activity.open() : OpenOwnPage(activity.page);
}

void ActivityUI::Refresh() {
  rows_.Show(*Com().list_activities, ListActivities());
}

void ActivityUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg::ActivityUI_Open, {.findGain = &FindActivityGain});
  Listen(CtrlMsg::Info_Updated, &ActivityUICtrl::OnInfoUpdated);
  Listen(UICtrlMsg::SetPayPalTrialButtonDisplay, &ActivityUICtrl::OnInfoUpdated);
}

void ActivityUICtrl::OnInfoUpdated() {
  if (IsOpen()) ui->Refresh();
}

}  // namespace velomir
