#include "app/game/game_record_ui.h"

#include "app/boot/events.h"

namespace velomir {

void GameRecordUI::OnBind() {
  Com().btn_confirm->onClick.Add({this, &GameRecordUI::Close});
}

void GameRecordUI::OnOpen(const Payload& args) {
  RoundFiguresUI::OnOpen(args);
  Com().text_topScores->SetText(UnitConvertUtil::GroupDigits(PlayerGameData::Instance()->roundScore));
}

void GameRecordUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_NewScoreOpen, &GameRecordUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_NewScoreClose, &GameRecordUICtrl::CloseUI);
}

}  // namespace velomir
