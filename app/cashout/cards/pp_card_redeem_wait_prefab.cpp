#include "app/cashout/cards/pp_card_redeem_wait_prefab.h"

#include "framework/core/date_time_mgr.h"

namespace velomir {

// The server's day ends at midnight of UTC.
void PpCardRedeemWaitPrefab::OnOpen(const Payload&) {
  constexpr std::int64_t kDay = 86400;
  const std::int64_t nextDay = (DateTimeMgr::GetServerCurrTimestamp() / kDay + 1) * kDay;
  countdown_.Show(*Com().text_time, "{}", nextDay, {this, &BaseUI::Close});
}

}  // namespace velomir
