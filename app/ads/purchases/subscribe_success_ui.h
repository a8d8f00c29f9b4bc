#pragma once

#include "app/base/events/purchases.h"
#include "framework/ui/base_ui.h"
#include "screens/G030_subscriptionSuccess.h"

namespace velomir {

// Tells subscribers what they have, and until when it is paid.
class SubscribeSuccessUI : public Dialog<SubscriptionSuccessBinding> {
 private:
  void OnBind() override;
  void Refresh() override;
};

struct SubscribeSuccessUICtrl : DialogCtrl<SubscribeSuccessUI, UICtrlMsg_Logic::SubscribeSuccessUI_Open,
                                           UICtrlMsg_Logic::SubscribeSuccessUI_Close> {};

}  // namespace velomir
