#pragma once

#include "app/base/events/redeem.h"
#include "framework/ui/base_ui.h"
#include "screens/CS611_googleplayCard.h"

namespace velomir {

// What the player has collected for Google Play cards. CommonUIConfig::GooglePlayCardUI keeps all of this out
// of the game as long as no server pays for it.
struct GPCardExchangeModel {
  static bool CanAddGooglePlayCard();

  static void AddReward(float amount);
  // For a whole card; the table "GpCard" limits their number.
  static void AddRewardAndNextCard(float amount);
};

class GPCardExchangeUI : public Dialog<GPCardExchangeCom, UILayerType::Normal> {
 private:
  void OnOpen(const Payload&) override;
};

using GPCardExchangeUICtrl =
    DialogCtrl<GPCardExchangeUI, UICtrlMsg::GPCardExchangeUI_Open, UICtrlMsg::GPCardExchangeUI_Close>;

}  // namespace velomir
