#pragma once

#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/lobby/dialogs/offer_dialog.h"
#include "app/lobby/dialogs/queued_screen_ctrl.h"
#include "screens/QM203_congratulation.h"

namespace velomir {

// Offers cash that was earned in play, for nothing or for a video.
class PPCardUI : public OfferDialog<PPCardCom> {
 public:
  // What was claimed is the player's once the server has booked it.
  void Await();
  bool IsAwaiting() const;
  void ShowOutcome(bool isBooked);

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& offer) override;

  void Refresh() override;
  void RefreshProgress(float time = 0);
  void OnCloseClicked();
  void Collect();
  void WatchVideo();
  void OnDelay();
  void DisplayCollected();
  void CloseAfterReward();
};

// Opens for nothing, which draws an offer if today's limits allow, for an amount of dollars, or with an offer
// that waits already. What was promised waits for its turn.
class PPCardUICtrl : public QueuedScreenCtrl<PPCardUI> {
 public:
  void OpenUI(const Payload& request) override;

 private:
  Payload Settle(const Payload& request) override;
  void OpenBig();
  void ClaimPpReward(const RewardOffer& offer);
  void AddListener() override;
  void OnAnswer(const RewardOffer& offer, bool isBooked);
};

}  // namespace velomir
