#include "app/game/round/game_settle_ui.h"

#include "app/base/events/round.h"
#include "app/config/written.h"

namespace velomir {

void GameSettleUI::OnBind() {
  Com().btn_close->onClick.Add({this, &GameSettleUI::CloseAndStartNewRound});
}

void GameSettleUI::OnOpen(const Payload& args) {
  RoundFiguresUI::OnOpen(args);
  const PlayerGameData& data = *PlayerGameData::Instance();
  Com().text_score->SetText(WriteNumber(data.roundScore));
  Com().text_best->value->SetText(WriteNumber(static_cast<std::int64_t>(data.prefs->max_score)));
}

void GameSettleUI::CloseAndStartNewRound() {
  Close();
  PlayerGameData::Instance()->StartNextRound();
}

void GameSettleUICtrl::ShowResults(bool areShown) {
  if (!IsOpen()) return;
  ui->baseUI->SetVisible(areShown);
}

void GameSettleUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_ScoreOpen, &GameSettleUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_ScoreClose, &GameSettleUICtrl::CloseUI);
}

}  // namespace velomir
