#include "app/cashout/redeem/gift_wallet_ui.h"

#include "app/base/events/balances.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/protocol/info.h"
#include "engine/base/log.h"

namespace velomir {

void GiftWalletUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &GiftWalletUI::Refresh);
}

void GiftWalletUI::OnOpen(const Payload& tab) {
  tab_ = tab.IsNone() ? std::nullopt : tab.Get<RedeemKind>();
}

void GiftWalletUI::Ask() {
  if (!tab_) return Raise(CtrlMsg::RequsetRedeemRecord);
  Raise(CtrlMsg::RequsetRedeemRecord,
        *tab_ == RedeemKind::gift ? InfoFieldConst::Field_gifts : InfoFieldConst::Field_redeem_cashes);
}

void GiftWalletUI::Refresh() {
  const auto orders = GetWalletOrders(tab_);
  if (orders.empty()) LogUtil::Log("[GiftBalancePrefab] GiftBalance msg is empty");
  using Orders = GiftWalletCom::Orders;
  Com().cont_orders->Select(!orders.empty()             ? Orders::some
                            : GetWalletOrders().empty() ? Orders::none
                                                        : Orders::others);
  rows_.Show(*Com().list_giftWalletList, orders);
}

void GiftWalletUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenGiftWalletUI, &GiftWalletUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseGiftWalletUI, &GiftWalletUICtrl::CloseUI);
}

void GiftWalletUICtrl::OpenUI(const Payload& tab) {
  if (!page_ || !page_->IsOpen()) page_ = QmUIToolCtrl::Instance()->OpenPage(GiftWalletUI::kPath, {}, tab);
}

void GiftWalletUICtrl::CloseUI(const Payload&) {
  if (page_) page_->Close();
}

}  // namespace velomir
