#pragma once

#include "app/base/events/redeem.h"
#include "app/cashout/redeem/redeem_tabs.h"
#include "app/lobby/pages/base_page.h"
#include "app/session/reward_requests.h"

namespace velomir {

// Everything that diamonds can become. Opened with the RedeemKind whose page is to be in front.
class RedeemUI : public BasePrefab<RedeemComponent, UILayerType::Top> {
 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& kind) override;
  void Ask() override;
  void Refresh() override;
  RedeemKind GetOrdersTab() const;
  void OnExchanged(double dollars);

  Owned<GiftRedeemTab> giftTab_;
  Owned<PayPalRedeemTab> payPalTab_;
  Owned<CashRedeemTab> cashTab_;
};

// Opens it for players who may have gift cards.
class RedeemUICtrl : public DialogCtrl<RedeemUI, UICtrlMsg::C_OpenRedeemUI, UICtrlMsg::C_CloseRedeemUI> {
 public:
  void OpenUI(const Payload& kind) override;

 private:
  void AddListener() override;
};

}  // namespace velomir
