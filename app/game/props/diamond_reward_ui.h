#pragma once

#include "app/base/events/props.h"
#include "app/game/props/diamond_output.h"
#include "app/lobby/dialogs/offer_dialog.h"
#include "screens/G031_diamondRewards.h"

namespace velomir {

// Offers the diamonds of a gift box, a combo or a covered card for a video.
class DiamondRewardUI : public OfferDialog<DiamondRewardComponent> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void RequestVideo();
};

class DiamondRewardUICtrl : public DialogCtrl<DiamondRewardUI, UICtrlMsg_Logic::Ctrl_RewardOpen,
                                              UICtrlMsg_Logic::Ctrl_RewardClose> {
 public:
  void OpenUI(const Payload& type) override;

 private:
  void AddListener() override;
  // Another screen shows a big one.
  bool TryDiamondSpree(const RewardOffer& offer);

  void PayGiftBox(const RewardOffer& offer);
  void PayCombo(const RewardOffer& offer) { Pay(offer); }
  void PayCover(const RewardOffer& offer);
  void Pay(const RewardOffer& offer);
};

}  // namespace velomir
