#pragma once

#include <cstdint>
#include <string>

#include "app/base/events/redeem.h"
#include "app/cashout/order_form.h"
#include "framework/ui/base_ui.h"
#include "screens/C503_redeem.h"

namespace velomir {

// Takes the order of the RedeemOffer that it is opened with. The address is typed twice, or comes with a
// sign-in.
class RedeemLoginUI : public Dialog<RedeemLoginComponent, UILayerType::Canvas> {
 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& offer) override;

  void KeepOrder();
  void TryRedeem();
  void ContinueAfterLogin();
  void OnRedeemFinished(const std::string& outcome);
  void FollowOrder();
  void OnDelay() { form_.ShowDelay(); }
  void Refresh() override;

  OrderForm form_;
  std::int64_t orderedAt_ = 0;
};

class RedeemLoginUICtrl
    : public DialogCtrl<RedeemLoginUI, UICtrlMsg::C_OpenCashLoginUI, UICtrlMsg::C_CloseCashLoginUI> {
 private:
  void AddListener() override;
  void ContinueOrder();
};

}  // namespace velomir
