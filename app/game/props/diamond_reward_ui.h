#pragma once

#include "app/base/events/props.h"
#include "app/game/props/offer_dialog.h"
#include "app/game/table/game_play_define.h"
#include "screens/G031_diamondRewards.h"

namespace velomir {

// Offers the diamonds of a gift box, a combo or a covered card for a video.
class DiamondRewardUI : public OfferDialog<DiamondRewardsCom> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void OnClose() override;
  void OnFreeClick();

  DiamondRewardType type_ = DiamondRewardType::lihe;
  int amount_ = 0;
};

// Hears what the table offers. After some paid offers a big one may take the place of the next.
class DiamondRewardUICtrl : public ScreenCtrl<DiamondRewardUI> {
 private:
  void AddListener() override;
  void Offer(const Payload& type);
  void Open(DiamondRewardType type);
  bool TryDiamondSpree();

  void PayGiftBox(const std::string& amount);
  void PayCombo(const std::string& amount) { Pay(amount); }
  void PayCover(const std::string& amount);
  void Pay(const std::string& amount);
};

}  // namespace velomir
