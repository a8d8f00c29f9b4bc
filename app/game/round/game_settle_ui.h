#pragma once

#include "app/game/round/round_figures_ui.h"
#include "screens/G013_settlement.h"

namespace velomir {

// The results of a won round. Its button deals the next one.
class GameSettleUI : public RoundFiguresUI<SettlementCom> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void CloseAndStartNewRound();
};

class GameSettleUICtrl : public ScreenCtrl<GameSettleUI> {
 public:
  // The news of a record comes first.
  void ShowResults(bool areShown);

 private:
  void AddListener() override;
};

}  // namespace velomir
