#pragma once

#include "app/lobby/dialogs/queued_screen_ctrl.h"
#include "app/session/reward_requests.h"
#include "screens/CS605_congratulation.h"

namespace velomir {

// Tells what the player has just received. The button runs the request's action, once; that decides when the
// pop-up closes, mostly after the reward has flown to its balance.
class CommonCongratulationUI : public Screen<CongratulationComponent> {
 public:
  UiObject* GetCloseButton() const override { return Com().btn_get.Get(); }
  void Forget() { info_ = {}; }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void OnClose() override { Collect(); }
  void FillRewardIcon();
  void FillContentText();
  void OnCollectClick();
  void Collect();

  CongratulationInfo info_;
};

class CommonCongratulationUICtrl : public QueuedScreenCtrl<CommonCongratulationUI> {
 public:
  void CloseUI(const Payload& args) override;
  // At the game's end. What the request would still do concerns others that have gone already.
  void OnDispose() override {
    if (ui) ui->Forget();
    QueuedScreenCtrl::OnDispose();
  }

 private:
  void AddListener() override;
  void Congratulate(const CongratulationInfo& info) { OpenUI(info); }
};

}  // namespace velomir
