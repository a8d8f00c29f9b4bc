#pragma once

#include "app/game/round/left_offers.h"
#include "screens/G019_tryAgain.h"

namespace velomir {

// Comes up when no move can win a round any more: go back to the table, or deal a new one. It says what may
// still save the round, at which price, and holds what it has left over.
class GameRetryUI : public Screen<GameRetryComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload&) override;
  void Update() override { left_.Update(*this); }
  void OnBack();
  void OnNewTurn();

  LeftOffers left_;
};

class GameRetryUICtrl : public ScreenCtrl<GameRetryUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
