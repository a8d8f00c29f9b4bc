#pragma once

#include "app/base/events/redeem.h"
#include "framework/ui/base_ui.h"
#include "screens/CS611_googleplayCard.h"

namespace velomir {

// GPCardCongratulationUI_Open.
struct GPCardCongratulationParam {
  bool useCustomReward = false;  // instead of the next card
  float customReward = 0;        // in dollars, and no more than a card brings
  Callback<> onClose{};          // whatever has happened
  Callback<> onAdClick{};
  Callback<> onRewarded{};
};

// Offers a Google Play card for a video.
class GPCardCongratulationUI : public Dialog<GPCardCongratulationComponent> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& param) override;
  void OnClose() override { param_.onClose(); }

  double GetRewardAmount() const;
  void OnClickWatchVideo();
  void OnWatchVideoResult(bool isWatched);
  void FinishClaim();

  GPCardCongratulationParam param_;
};

// Opens it while there are further cards to collect.
class GPCardCongratulationUICtrl
    : public DialogCtrl<GPCardCongratulationUI, UICtrlMsg::GPCardCongratulationUI_Open,
                        UICtrlMsg::GPCardCongratulationUI_Close> {
 public:
  void OpenUI(const Payload& param) override;

 private:
  void AddListener() override;
};

}  // namespace velomir
