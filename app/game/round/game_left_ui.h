#pragma once

#include "app/game/round/left_offers.h"
#include "screens/G019_tryAgain.h"

namespace velomir {

// The dialog that ends a round which was given up. It comes with the next deal, if the round has left
// something over.
class GameLeftUI : public Dialog<GameLeftCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { left_.Open(*Com().frame, *Com().left); }
  void Update() override { left_.Update(*this); }
  void GoOn();

  LeftOffers left_;
};

class GameLeftUICtrl : public ScreenCtrl<GameLeftUI> {
 private:
  void AddListener() override;
  void OnDeal();
};

}  // namespace velomir
