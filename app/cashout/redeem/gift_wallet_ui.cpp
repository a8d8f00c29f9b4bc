#include "app/cashout/redeem/gift_wallet_ui.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/redeem_offer.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/protocol/info.h"
#include "app/session/common_data_helper.h"
#include "engine/base/log.h"

namespace velomir {
namespace {

template<class Record>
WalletOrder MakeOrder(RedeemKind tab, const Record& record, std::string name, std::string price) {
  return {.tab = tab,
          .isPayment = tab == RedeemKind::paypal,
          .name = std::move(name),
          .price = std::move(price),
          .time = record.time,
          .status = record.status,
          .status_time = record.status_time,
          .due = record.due,
          .reason = record.reason};
}

}  // namespace

std::vector<WalletOrder> GetWalletOrders(std::optional<RedeemKind> tab) {
  const S2C_info_data& info = CommonDataHelper::Instance()->GetInfoData();
  std::vector<WalletOrder> orders;
  for (const GiftRecordData& gift : info.gifts.value_or(std::vector<GiftRecordData>())) {
    orders.push_back(
        MakeOrder(RedeemKind::gift, gift,
                  GetText("Cash_Gift_Card", WriteMoney(gift.currency, gift.amount), gift.provider),
                  gift.credit > 0 ? GetText("Gift_Diamonds", gift.credit)
                                  : GetText("Offer_Collected", WriteMoney(gift.currency, gift.amount))));
  }
  for (const CashRecordData& cash : info.redeem_cashes.value_or(std::vector<CashRecordData>())) {
    orders.push_back(MakeOrder(RedeemKind::paypal, cash,
                               GetText("Wallet_Payment", WriteMoney(cash.currency, cash.amount)),
                               cash.USD > 0 ? GetMoneyText(cash.USD) : GetText("Wallet_Free_Payment")));
  }
  for (const SpecCoinRecordData& card : PPCardCtrl::Instance()->GetOrders()) {
    orders.push_back(MakeOrder(card));
  }
  if (tab) std::erase_if(orders, [&](const WalletOrder& order) { return order.tab != tab; });
  std::ranges::stable_sort(orders, std::greater(), &WalletOrder::time);
  return orders;
}

void GiftWalletUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &GiftWalletUI::Refresh);
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &GiftWalletUI::Refresh);
}

void GiftWalletUI::OnOpen(const Payload& tab) {
  tab_ = tab.IsNone() ? std::nullopt : tab.Get<RedeemKind>();
  Refresh();
}

void GiftWalletUI::Ask() {
  if (!tab_) return Raise(CtrlMsg::RequsetRedeemRecord);
  Raise(CtrlMsg::RequsetRedeemRecord,
        *tab_ == RedeemKind::gift ? InfoFieldConst::Field_gifts : InfoFieldConst::Field_redeem_cashes);
}

void GiftWalletUI::Refresh() {
  const auto orders = GetWalletOrders(tab_);
  if (orders.empty()) Log::Info("[GiftBalancePrefab] GiftBalance msg is empty");
  Com().cont_orders->Select(orders.empty() ? GiftWalletCom::Orders::none : GiftWalletCom::Orders::some);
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
