#pragma once

#include "app/base/events/raffle.h"
#include "framework/ui/base_ui.h"
#include "screens/C504_raffle.h"

namespace velomir {

// How the raffle works, in pages to leaf through.
class RaffleRulesUI : public Dialog<LotteryRulesBinding> {
 private:
  void OnBind() override;
  void OnCloseUIAnimEnd() override;
  void OnListScroll();
};

// Greets players on their first visit, and opens whenever they ask.
class RaffleRulesUICtrl
    : public DialogCtrl<RaffleRulesUI, UICtrlMsg::RaffleRulesUI_Open, UICtrlMsg::RaffleRulesUI_Close> {
 private:
  void AddListener() override;
  void Greet();
};

}  // namespace velomir
