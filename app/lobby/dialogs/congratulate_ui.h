#pragma once

#include "app/lobby/dialogs/queued_screen_ctrl.h"
#include "app/session/reward_requests.h"
#include "screens/G004_congratulation.h"

namespace velomir {

// Celebrates what was won, above everything else and before the player's own table. What follows the request
// runs once, when the screen is gone.
class CongratulateUI : public Screen<CongratulationsComponent> {
 public:
  UiObject* GetCloseButton() const override {
    return Com().btn_claim->IsShown() ? Com().btn_claim.Get() : Com().btn_confirm.Get();
  }
  void Forget() { request_ = {}; }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& args) override;
  void OnClose() override;

  void RefreshBackground();
  void ShowPlayer();
  void ShowPrize();
  void Claim();
  void CloseNow();
  void ShareInvite();

  CongratulateRequest request_;
};

class CongratulateUICtrl : public QueuedScreenCtrl<CongratulateUI> {
 public:
  // At the game's end. What follows the request concerns others that have gone already.
  void OnDispose() override {
    if (ui) ui->Forget();
    QueuedScreenCtrl::OnDispose();
  }

 private:
  void AddListener() override;
  void Congratulate(const CongratulateRequest& request) { OpenUI(request); }
};

}  // namespace velomir
