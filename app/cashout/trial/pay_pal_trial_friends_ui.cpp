#include "app/cashout/trial/pay_pal_trial_friends_ui.h"

#include "app/base/events/balances.h"
#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {

void TrialFriendItem::AddListeners() {
  component->btn_wakeUp->onClick.Add({this, &TrialFriendItem::OnWakeUpClick});
}

void TrialFriendItem::Refresh() {
  const FriendInfo& one = *data.Get<FriendInfo>();
  const auto& wakeUp = CommonDataHelper::Instance()->GetInfoData().invite_wakeup;
  const bool isAsleep = one.asleep && wakeUp && wakeUp->can_wakeup;
  component->cont_woken->Select(isAsleep ? TrialFriendCom::Woken::no : TrialFriendCom::Woken::yes);
  component->SetText(one.nick);
  component->SetPicture(CommonDataHelper::GetAvatarUrl(one.icon));
}

void TrialFriendItem::OnWakeUpClick() {
  Outbox::Instance()->Inquire(C2S_invite_wakeup(), this, &TrialFriendItem::OnWoken);
}

void TrialFriendItem::OnWoken(const S2C_invite_wakeup& reply) {
  if (reply.err.empty()) App::ShowTipsUI(GetText("Wake_Up_Done"));
}

void PayPalTrialFriendsUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &PayPalTrialFriendsUI::Refresh);
}

void PayPalTrialFriendsUI::Refresh() {
  rows_.Show(*Com().list_friends, Find<PayPalTrialModel>()->friends);
}

}  // namespace velomir
