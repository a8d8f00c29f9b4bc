#include "app/session/balance_ctrl.h"

#include "app/base/events/redeem.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {

void BalanceCtrl::RequestGiftRecords() {
  C2S_info message;
  message.data.fields = {InfoFieldConst::Field_gifts};
  WSNetMgr::Instance()->Send(message);
}

void BalanceCtrl::OnInfoReply(const S2C_info& message) {
  if (!message.data) return;
  const auto& [gifts, credits] = std::tie(message.data->gifts, message.data->credits);
  if (gifts && !gifts->empty()) Raise(UICtrlMsg::UpdateUI_GiftBalance, *gifts);
  if (credits && !credits->empty()) Raise(UICtrlMsg::UpdateUI_CreditBalance, *credits);
}

}  // namespace velomir
