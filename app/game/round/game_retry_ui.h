#pragma once

#include "app/game/round/left_offers.h"
#include "screens/G019_tryAgain.h"

namespace velomir {

// Comes up when a round can't be won any more: go back to the table, or deal a new one. It says what taking
// moves back costs now, or that it can't help, and holds what the round has left over.
class GameRetryUI : public Screen<GameRetryCom> {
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
