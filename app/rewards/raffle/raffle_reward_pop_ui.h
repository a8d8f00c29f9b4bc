#pragma once

#include "app/base/events/raffle.h"
#include "framework/ui/base_ui.h"
#include "screens/C504_raffle.h"

namespace velomir {

enum class RaffleRewardPopMode { freeTacket, reward };

// A prize that the player has won, or the free ticket of the day. It is fetched as soon as this has gone.
class RaffleRewardPopUI : public Dialog<RaffleRewardPopBinding> {
 public:
  UiObject* GetCloseButton() const override { return Com().btn_claim.Get(); }

 private:
  void OnBind() override;
  void OnOpen(const Payload& mode) override;
  void Refresh() override;
  void ShowReward();
  void ShowFreeTicket();
  void OnCloseUIAnimEnd() override;

  RaffleRewardPopMode mode_ = RaffleRewardPopMode::reward;
};

// Nothing is told again while it is on its way out to fetch it.
struct RaffleRewardPopUICtrl
    : DialogCtrl<RaffleRewardPopUI, UICtrlMsg::C_OpenRaffleRewardUI, UICtrlMsg::C_CloseRaffleRewardUI> {
  void OpenUI(const Payload& mode) override {
    if (!ui || ui->isClose) DialogCtrl::OpenUI(mode);
  }
};

}  // namespace velomir
