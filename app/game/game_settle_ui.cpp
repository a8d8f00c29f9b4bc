#include "app/game/game_settle_ui.h"

#include "app/boot/events.h"
#include "app/session/player_game_data.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void GameSettleUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void GameSettleUI::OnBind() {
  Com().btn_close->onClick.Add({this, &GameSettleUI::OnNextGame});
}

void GameSettleUI::OnOpen(const Payload&) {
  const PlayerGameData& data = *PlayerGameData::Instance();
  Com().text_score->SetText(data.roundScore);
  Com().text_best->value->SetText(static_cast<int>(data.prefs->max_score));
  Com().text_moves->value->SetText(data.roundMoves);
  Com().text_time->value->SetText(DateTimeMgr::GetIntervalMSTextEn(data.roundTime));
  Com().text_rank->SetVisible(false);
}

void GameSettleUI::OnNextGame() {
  Close();
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  Raise(GamePlayUIModelMsg::UIEvent_Play_Mode);
}

void GameSettleUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_ScoreOpen, &GameSettleUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_ScoreClose, &GameSettleUICtrl::CloseUI);
}

}  // namespace velomir
