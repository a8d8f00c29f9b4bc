#pragma once

#include "app/base/events/redeem.h"
#include "app/cashout/redeem_offer.h"
#include "framework/ui/base_ui.h"
#include "screens/CS611_googleplayCard.h"

namespace velomir {

// The Google Play cards that the player has collected, for a video each; the server knows them too. One row
// in the table "GpCard" means that there are none, so CommonUIConfig::GooglePlayCardUI needs further ones.
struct GPCardExchangeModel {
  static constexpr int kDollarsOfCard = 2;

  static RedeemOffer MakeOffer();
  static bool CanAddGooglePlayCard();
  static void AddReward(double dollars);
  static void AddRewardAndNextCard();
};

// Orders a collected card, and leads to the next one.
class GPCardExchangeUI : public Dialog<GPCardExchangeComponent> {
 private:
  void OnBind() override;
  void AddListener() override;
  void Ask() override { Raise(CtrlMsg::RequsetRedeemRecord); }
  void Refresh() override;
  void OnClickExchange() { Raise(UICtrlMsg::C_OpenCashLoginUI, GPCardExchangeModel::MakeOffer()); }
};

struct GPCardExchangeUICtrl
    : DialogCtrl<GPCardExchangeUI, UICtrlMsg::GPCardExchangeUI_Open, UICtrlMsg::GPCardExchangeUI_Close> {};

}  // namespace velomir
