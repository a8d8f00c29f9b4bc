#include "app/rewards/friends/wake_up_ui.h"

#include <fmt/format.h>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/rewards/friends/invite_data_accessor.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/promises.h"
#include "app/session/spending.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void WakeUpCommissionItem::Refresh() {
  const WakeUpCommission& one = *data.Get<WakeUpCommission>();
  int pending = 0;
  for (const auto& [source, credit] : one.pending_commission) pending += credit;
  component->SetText(one.nick);
  component->SetPicture(CommonDataHelper::GetAvatarUrl(one.icon));
  component->text_commission->SetText(GetText("Friend_Commission", one.commission));
  component->text_pending->SetText("+" + WriteNumber(pending));
}

void WakeUpUI::OnBind() {
  Dialog::OnBind();
  Com().btn_free->onClick.Add({this, &WakeUpUI::WakeUp});
  Spending::Instance()->AddSpender(*Com().btn_free);
  Com().btn_invite->onClick.Add({this, &WakeUpUI::Close});
  Doors::Lead(*Com().btn_invite, UICtrlMsg::C_OpenInviteUI);
  Com().btn_rules->onClick.Add({this, [] { Raise(UICtrlMsg::C_OpenWakeUpRuleUI); }});
}

void WakeUpUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &WakeUpUI::Refresh);
  Listen(CtrlMsg::Module_RankCommissionChange, &WakeUpUI::Refresh);
}

void WakeUpUI::Refresh() {
  const int pending = InviteDataAccessor::GetWakeupPending();
  Com().text_friends->value->SetText(WriteNumber(InviteDataAccessor::GetWakeupCount()));
  Com().text_asleep->value->SetText(WriteNumber(InviteDataAccessor::GetWakeupInactiveCount()));
  Com().text_total->value->SetText(WriteNumber(InviteDataAccessor::GetWakeupTotal()));
  Com().text_pending->value->SetText(WriteNumber(pending));
  const bool canWakeUp = InviteDataAccessor::CanWakeUp();
  Com().btn_free->SetEnabled(pending > 0 || canWakeUp);
  const char* const offer = pending == 0 ? "Wake_Up" : canWakeUp ? "Wake_Up_Collect" : "Wake_Up_Get";
  Com().btn_free->SetText(GetText(offer, pending));
  using Page = WakeUpBinding::Friends;
  const auto& friends = CommonDataHelper::Instance()->GetInfoData().rank_commision;
  Com().cont_friends->Select(friends && friends->empty() ? Page::none : Page::some);
  rows_.Show(*Com().list_friends, friends.value_or(std::vector<WakeUpCommission>{}));
}

void WakeUpUI::WakeUp() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::wakeUp_ui_wakeup_btn_click);
  const int pending = InviteDataAccessor::GetWakeupPending();
  const std::string what =
      pending > 0 ? fmt::format("commission up to {}", InviteDataAccessor::GetWakeupTotal()) : "wake up";
  // By what it is for, so that two videos and two phones are paid once for it.
  PaidVideos::Instance()->Watch(
      Promises::Make({.scene = QMAdConst::WAKE_UP,
                      .amount = static_cast<double>(pending),
                      .name = fmt::format("{} until {}", what, DateTimeMgr::GetServerNextDay())}));
}

void WakeUpUICtrl::AddListener() {
  DialogCtrl::AddListener();
  // Without invitations there is nobody to wake but friends of earlier days.
  const auto isOpen = [] {
    return Doors::IsOpen(UICtrlMsg::C_OpenInviteUI) || InviteDataAccessor::GetWakeupCount() > 0;
  };
  const auto findGain = [] { return InviteDataAccessor::GetWakeupPending() > 0 ? Gain::video : Gain::none; };
  Doors::Add(UICtrlMsg::C_OpenWakeUpUI, {isOpen, findGain});
  PaidVideos::Instance()->SetReward(QMAdConst::WAKE_UP, {this, &WakeUpUICtrl::PayWakeUp});
}

void WakeUpUI::Ask() {
  QmInviteCtrl::Instance()->RequestInviteInfo();
}

void WakeUpUICtrl::PayWakeUp(const RewardOffer& offer) {
  Spending::Instance()->CarryOut(
      {this, [this, credit = static_cast<int>(offer.amount)] { WakeUpAndCollect(credit); }});
}

// The first request has the promise's name: always the same one for the same promise.
void WakeUpUICtrl::WakeUpAndCollect(int credit) {
  if (credit > 0) {
    C2S_invite_wakeup_collect collect;
    collect.data.credit = credit;
    Outbox::Instance()->Send(collect, {this, [this, credit](const BaseS2CJsonProto& reply) {
                                         if (reply.err.empty()) Celebrate(credit);
                                       }});
  }
  if (InviteDataAccessor::CanWakeUp()) {
    Outbox::Instance()->Send(C2S_invite_wakeup(), {this, [credit](const BaseS2CJsonProto& reply) {
                                                     if (credit == 0 && reply.err.empty())
                                                       App::ShowTipsUI(GetText("Wake_Up_Done"));
                                                   }});
  }
}

void WakeUpUICtrl::Celebrate(int paid) {
  ChannelMgr::Instance()->SendEvent(StatisticConst::wakeUp_ui_wakeup_btn_click_success);
  Celebrations::OpenCongratulation(paid);
}

void WakeUpRuleUI::SetUIInfo(UIInfo& info) {
  Dialog::SetUIInfo(info);
  info.isNeedUIMaskCloseUIEvent = true;
}

}  // namespace velomir
