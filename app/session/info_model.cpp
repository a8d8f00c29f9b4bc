#include "app/session/info_model.h"

#include <algorithm>

#include "framework/core/date_time_mgr.h"

namespace velomir {

bool InfoModel::IsVipActive() const {
  const auto& items = GetBasic().IAP_items;
  const auto vip = std::ranges::find(items, "vip", &IAP_Item::id);
  return vip != items.end() && vip->expire_time >= DateTimeMgr::GetServerCurrTimestamp();
}

}  // namespace velomir
