#pragma once

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/props.h"
#include "app/lobby/dialogs/offer_dialog.h"
#include "screens/QM203_congratulation.h"

namespace velomir {

// Offers many diamonds at once for a video, while more of them rain.
class BigDiamonsUI : public OfferDialog<BigDiaBinding> {
 public:
  // It shows what was paid until that has landed.
  void Await(const RewardOffer& paid);
  bool IsAwaiting(const RewardOffer& paid) const;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& args) override;
  void PlayDiamondRain();
  void OnCollectClick();
  void OnDelay();
};

class BigDiamonsUICtrl
    : public DialogCtrl<BigDiamonsUI, UICtrlMsg::BigDiamonsUI_Open, UICtrlMsg::BigDiamonsUI_Close> {
 private:
  void AddListener() override;
  void OnServerNewDays();
  void Pay(const RewardOffer& offer);
};

}  // namespace velomir
