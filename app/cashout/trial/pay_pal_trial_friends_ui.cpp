#include "app/cashout/trial/pay_pal_trial_friends_ui.h"

#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/session/common_data_helper.h"
#include "framework/core/module_mgr.h"

namespace velomir {

void TrialFriendItem::Refresh() {
  const FriendInfo& one = *data.Get<FriendInfo>();
  component->SetText(one.nick);
  component->SetPicture(CommonDataHelper::GetAvatarUrl(one.icon));
}

void PayPalTrialFriendsUI::OnOpen(const Payload&) {
  rows_.Show(*Com().list_friends, Find<PayPalTrialModel>()->friends);
}

}  // namespace velomir
