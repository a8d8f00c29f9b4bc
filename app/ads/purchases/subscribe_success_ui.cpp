#include "app/ads/purchases/subscribe_success_ui.h"

#include <algorithm>

#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void SubscribeSuccessUI::OnBind() {
  Dialog::OnBind();
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
}

void SubscribeSuccessUI::Refresh() {
  const auto& items = CommonDataHelper::Instance()->GetInfoData().basic->IAP_items;
  const auto vip = std::ranges::find(items, "vip", &IAP_Item::id);
  if (vip == items.end()) return;
  if (!CommonDataHelper::Instance()->IsVipActive()) return Close();  // its time is over
  const DateTime end = DateTimeMgr::GetDateTime(vip->expire_time);
  Com().text_until->SetText(GetText("Subscription_Until", WriteDay(end)));
}

}  // namespace velomir
