#pragma once

#include "app/base/events/raffle.h"
#include "framework/ui/base_ui.h"
#include "screens/C504_raffle.h"

namespace velomir {

enum class RaffleRewardPopMode { freeTacket, reward };

// A prize that the player has won, or the free ticket of the day. Its button fetches it.
class RaffleRewardPopUI : public Dialog<RaffleRewardPopCom> {
 public:
  UiObject* GetCloseButton() const override { return Com().btn_claim.Get(); }

 private:
  void OnBind() override;
  void OnOpen(const Payload& mode) override;
  void ShowReward();
  void ShowFreeTicket();
  void Claim();

  RaffleRewardPopMode mode_ = RaffleRewardPopMode::reward;
};

struct RaffleRewardPopUICtrl
    : DialogCtrl<RaffleRewardPopUI, UICtrlMsg::C_OpenRaffleRewardUI, UICtrlMsg::C_CloseRaffleRewardUI> {};

}  // namespace velomir
