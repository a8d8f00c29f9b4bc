#pragma once

#include "app/base/events/purchases.h"
#include "app/protocol/device.h"
#include "framework/ui/base_ui.h"
#include "screens/G029_subscription.h"

namespace velomir {

// Says what the subscription gives, what it costs and how to end it, and leads to the phone's store.
class SubscribeUI : public Dialog<SubscriptionCom> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void Refresh() override;
  void OnClose() override;
  void OnSubscribeClick();
  void OnTermsClick();
  void OnPrivacyClick();
};

// Has the server check every purchase that the store tells of: a new one at once, and what the player owns
// after each start and each return. So none is lost, wherever it was interrupted, and a renewed one runs on;
// the server counts each once.
class SubscribeUICtrl
    : public DialogCtrl<SubscribeUI, UICtrlMsg_Logic::SubscribeUI_Open, UICtrlMsg_Logic::SubscribeUI_Close> {
 public:
  void Buy();

 private:
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&SubscribeUICtrl::OnVerifyToken); }
  void OpenUI(const Payload& args) override;
  void AskForPurchases();
  void OnPurchaseRecord(const std::string& json);
  void OnVerifyToken(const S2C_verify_token& reply);
  void Wait(const char* textWhenLate);
  void EndWait(const char* textWhenLate);
  void OnLate();

  const char* textWhenLate_ = "";
  // The player hears what comes of it, also when the offer is closed by then.
  bool isBuying_ = false;
};

}  // namespace velomir
