#include "app/game/round/game_record_ui.h"

#include "app/config/written.h"

namespace velomir {

void GameRecordUI::SetUIInfo(UIInfo& info) {
  RoundFiguresUI::SetUIInfo(info);
  info.isNeedUIMask = false;  // that of the results is there
}

void GameRecordUI::OnBind() {
  Com().btn_confirm->onClick.Add({this, &GameRecordUI::Close});
}

void GameRecordUI::OnOpen(const Payload& args) {
  RoundFiguresUI::OnOpen(args);
  Com().text_topScores->SetText(WriteNumber(PlayerGameData::Instance()->roundScore));
}

}  // namespace velomir
