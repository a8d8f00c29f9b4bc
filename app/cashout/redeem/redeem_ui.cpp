#include "app/cashout/redeem/redeem_ui.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/reward_requests.h"
#include "framework/core/app.h"

namespace velomir {

void RedeemUI::OnBind() {
  BasePrefab::OnBind();
  giftTab_ = MakeItemView<GiftRedeemTab>(Com().com_giftRedeem.Get());
  payPalTab_ = MakeItemView<PayPalRedeemTab>(Com().com_payPalRedeem.Get());
  cashTab_ = MakeItemView<CashRedeemTab>(Com().com_cashRedeem.Get());
  Com().btn_giftWallet->onClick.Add({this, [this] { Raise(UICtrlMsg::C_OpenGiftWalletUI, GetOrdersTab()); }});
  Com().cont_showStatus->onChange.Add({this, &RedeemUI::Refresh});
}

void RedeemUI::AddListener() {
  Listen(CtrlMsg::Info_Updated, &RedeemUI::Refresh);
  Listen(CtrlMsg::FinishExchange, &RedeemUI::OnExchanged);
  Listen(CtrlMsg::FreshGiftCard, &RedeemUI::Refresh);
  Listen(CtrlMsg::FreshPayPalCard, &RedeemUI::Refresh);
  Listen(ModelMsg::Database_UpdateCredit, &RedeemUI::Refresh);
  Listen(ModelMsg::Database_UpdateUSD, &RedeemUI::Refresh);
}

void RedeemUI::OnOpen(const Payload& kind) {
  Com().cont_showStatus->Select(static_cast<int>(kind.Or(RedeemKind::gift)));
}

void RedeemUI::Ask() {
  Raise(CtrlMsg::InitRedeemInfo);
}

// Otherwise the outbox tells it.
void RedeemUI::OnExchanged(double dollars) {
  const bool isSeen = Com().cont_showStatus->GetPage() == RedeemComponent::ShowStatus::exchange;
  if (isSeen && Outbox::Instance()->IsFor(*this)) cashTab_->ShowAnswer(dollars);
}

// Exchanged diamonds become payments.
RedeemKind RedeemUI::GetOrdersTab() const {
  const bool isGifts = Com().cont_showStatus->GetPage() == RedeemComponent::ShowStatus::gift;
  return isGifts ? RedeemKind::gift : RedeemKind::paypal;
}

void RedeemUI::Refresh() {
  giftTab_->SetData({});
  payPalTab_->SetData({});
  cashTab_->SetData({});
  const auto orders = GetWalletOrders(GetOrdersTab());
  const bool isKnown = CommonDataHelper::Instance()->GetInfoData().redeem_cashes.has_value();
  const char* const none = GetWalletOrders().empty() ? "Wallet_Empty" : "Wallet_Others";
  Com().btn_giftWallet->text_latest->SetText(!orders.empty()
                                                 ? orders[0].name + ": " + GetStatusText(orders[0])
                                             : isKnown ? GetText(none)
                                                       : "");
}

void RedeemUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg::C_OpenRedeemUI, {[] { return CommonDataHelper::Instance()->IsCashShown(); }});
}

void RedeemUICtrl::OpenUI(const Payload& kind) {
  CommonDataHelper& player = *CommonDataHelper::Instance();
  if (player.IsGiftsSwitchOn()) return DialogCtrl::OpenUI(kind);
  player.IsAgeWanted() ? player.OpenGiftRedeem() : App::ShowTipsUI(GetText("Redeem_Closed"));
}

}  // namespace velomir
