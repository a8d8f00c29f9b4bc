#pragma once

#include "app/base/events/round.h"
#include "app/game/round/round_figures_ui.h"
#include "screens/G015_newRecord.h"

namespace velomir {

// Comes before the results when the round has beaten the player's best score.
class GameRecordUI : public RoundFiguresUI<NewRecordBinding> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  UiObject* GetCloseButton() const override { return Com().btn_confirm.Get(); }
};

struct GameRecordUICtrl
    : DialogCtrl<GameRecordUI, UICtrlMsg_Logic::Ctrl_NewScoreOpen, UICtrlMsg_Logic::Ctrl_NewScoreClose> {};

}  // namespace velomir
