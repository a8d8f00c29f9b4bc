#include "app/cashout/cards/pp_card_redeem_wait_prefab.h"

#include "framework/core/date_time_mgr.h"

namespace velomir {

void PpCardRedeemWaitPrefab::OnOpen(const Payload&) {
  countdown_.Show(*Com().text_time, "{}", DateTimeMgr::GetServerNextDay(), {this, &BaseUI::Close});
}

}  // namespace velomir
