#pragma once

#include "app/base/events/round.h"
#include "app/game/round/left_offers.h"
#include "app/game/round/round_figures_ui.h"
#include "screens/G013_settlement.h"

namespace velomir {

// The results of a won round, with what it has left over. Its button deals the next one.
class GameSettleUI : public RoundFiguresUI<SettlementBinding> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& isRecord) override;
  void Update() override { left_.Update(*this); }
  void CloseAndStartNewRound();

  LeftOffers left_;
};

struct GameSettleUICtrl
    : DialogCtrl<GameSettleUI, UICtrlMsg_Logic::Ctrl_ScoreOpen, UICtrlMsg_Logic::Ctrl_ScoreClose> {};

}  // namespace velomir
