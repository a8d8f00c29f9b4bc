#pragma once

#include "app/base/events/round.h"
#include "app/game/round/left_offers.h"
#include "app/game/table/round_offers.h"
#include "screens/G019_tryAgain.h"

namespace velomir {

// Comes up when no move can win a round any more: go back to the table, or deal a new one. It says what may
// still save the round, at which price, and holds what it has left over.
class GameRetryUI : public Dialog<GameRetryComponent> {
 public:
  // The phone's key leads back to the table as the button does, which keeps this away for a while.
  UiObject* GetCloseButton() const override { return Com().btn_back.Get(); }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload&) override { left_.Open(*Com().frame, *Com().left); }
  void OnClose() override { RoundOffers::Instance()->Rest(); }
  void Refresh() override;
  void Update() override { left_.Update(*this); }
  void OnBack();
  void OnNewTurn();

  LeftOffers left_;
};

struct GameRetryUICtrl
    : DialogCtrl<GameRetryUI, UICtrlMsg_Logic::Ctrl_FailOpen, UICtrlMsg_Logic::Ctrl_FailClose> {};

}  // namespace velomir
