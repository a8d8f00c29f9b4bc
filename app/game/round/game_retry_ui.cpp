#include "app/game/round/game_retry_ui.h"

#include "app/base/events/round.h"
#include "app/session/player_game_data.h"

namespace velomir {

void GameRetryUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void GameRetryUI::OnBind() {
  Com().btn_back->onClick.Add({this, &GameRetryUI::OnBack});
  Com().btn_newTurn->onClick.Add({this, &GameRetryUI::OnNewTurn});
  Com().btn_close->onClick.Add({this, &GameRetryUI::Close});
}

void GameRetryUI::OnBack() {
  Close();
  PlayerGameData::Instance()->roundCounter = 1;  // the offer stays away for a while
}

void GameRetryUI::OnNewTurn() {
  Close();
  PlayerGameData::Instance()->RecordRoundResult(false);
  PlayerGameData::Instance()->StartNextRound();
}

void GameRetryUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_FailOpen, &GameRetryUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_FailClose, &GameRetryUICtrl::CloseUI);
}

}  // namespace velomir
