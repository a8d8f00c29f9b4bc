#include "app/ads/purchases/in_app_ctrl.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/start.h"
#include "app/protocol/device.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "framework/net/app_global.h"

namespace velomir {
namespace {

bool IsBeingConsumed(const std::string& product) {
  const auto items = Outbox::Instance()->GetWaiting<C2S_consume_IAP_item>();
  return std::ranges::count(items, product, &C2S_consume_IAP_item_data::productId) > 0;
}

}  // namespace

void InAppCtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &InAppCtrl::ConsumePendingItems);
  Listen(CtrlMsg::Info_Updated, &InAppCtrl::ConsumePendingItems);
}

void InAppCtrl::ConsumePendingItems() {
  if (!AppGlobal::Get().IsGameStart) return;
  for (const IAP_Item& item : CommonDataHelper::Instance()->GetInfoData().basic->IAP_items) {
    if (item.count < 1 || !item.id.starts_with("iap_") || IsBeingConsumed(item.id)) continue;
    C2S_consume_IAP_item message;
    message.data = {item.id, item.count};
    Outbox::Instance()->Send(message);
  }
}

}  // namespace velomir
