#include "app/rewards/activities/activity_ui.h"

#include <algorithm>
#include <cctype>

#include "app/base/common_item_url_mgr.h"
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

std::string GetIconUrl(std::string kind) {
  std::ranges::transform(kind, kind.begin(), [](unsigned char letter) { return std::tolower(letter); });
  const std::string icon = CommonItemUrlMgr::GetCommonItemURL("icon_" + kind);
  return icon.empty() ? "icon/globe" : icon;
}

// For those whom it didn't greet, or who closed it.
Activity MakeSignIn() {
  const GiftDay today = SignInUI::FindToday();
  return {.name = GetText("Activity_SignIn"),
          .remark = GetText("Activity_Ready"),
          .amount = "+" + today.GetAmount(),
          .picture = today.GetPicture(),
          .open = [] {
            // It may have been taken on another phone meanwhile.
            if (CommonDataHelper::Instance()->IsSignInDue()) Raise(CtrlMsg::OpenSignIn);
          }};
}

// With what all its days bring.
Activity MakeCheckIn() {
  const int days = CheckInHelper::GetDayCount(), left = days - CheckInHelper::GetDisplayedDays();
  double rewards = 0;
  for (const CheckInVO& day : BaseVOModel<CheckInVO>::Instance()->GetList()) rewards += day.reward;
  return {.name = GetText("Activity_CheckIn"),
          .remark = left > 0 ? GetText("Activity_Days_Left", days, left) : GetText("Activity_Over"),
          .amount = WriteNumber(rewards),
          .picture = GetIconUrl("CheckIn"),
          .open = [] { Raise(UICtrlMsg::C_OpenCheckInUI); },
          .isOpen = left > 0};
}

Activity MakeInvitation() {
  return {.name = GetText("Activity_Invite"),
          .remark = GetText("Activity_Invite_When"),
          .amount = "+" + WriteNumber(AppCommonVOStatic::Get().InviteReward),
          .picture = GetIconUrl("Invite"),
          .open = [] { Raise(UICtrlMsg::C_OpenInviteUI); }};
}

Activity MakeTrialCard() {
  return {.name = GetText("Activity_Trial"),
          .remark = GetText("Activity_Trial_When"),
          .amount = GetMoneyText(Find<PayPalTrialModel>()->GetConf().first_redeem_usd),
          .picture = "icon/cash",
          .open = [] { Raise(UICtrlMsg::PayPalTrialUI_Open); }};
}

Activity MakePage(const ShareConfigVO& row) {
  return {.name = GetText(row.jump),
          .remark = GetText("Activity_Page"),
          .picture = GetIconUrl(row.jump),
          .isPage = true,
          .page = row.androidLink};
}

constexpr Way kCheckIn{&MakeCheckIn, UICtrlMsg::C_OpenCheckInUI};
constexpr Way kInvitation{&MakeInvitation, UICtrlMsg::C_OpenInviteUI};
constexpr std::tuple kActivityWays{kCheckIn, kInvitation, Way{&MakeSignIn, CtrlMsg::OpenSignIn},
                                   Way{&MakeTrialCard, UICtrlMsg::PayPalTrialUI_Open}};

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
  for (const ShareConfigVO& row : BaseVOModel<ShareConfigVO>::Instance()->GetList()) {
    if (row.jump == "CheckIn") {
      list(kCheckIn);
    } else if (row.jump == "Invite") {
      list(kInvitation);
    } else {
      activities.push_back(MakePage(row));
    }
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
  component->cont_kind->Select(activity.isPage);
  component->prize->SetText(activity.amount);
  component->prize->SetPicture(activity.picture);
  component->emblem->SetPicture(activity.picture);
  component->btn_go->SetEnabled(activity.isOpen);
  component->redPoint->Select(static_cast<int>(activity.gain));
}

void ActivityItem::OnGoClick() {
  const Activity& activity = *data.Get<Activity>();
  activity.isPage ? OpenOwnPage(activity.page) : activity.open();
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
