#include "app/game/round/game_settle_ui.h"

#include "app/config/text.h"
#include "app/config/written.h"
#include "app/game/table/round_offers.h"
#include "framework/core/app_msg.h"

namespace velomir {

void GameSettleUI::SetUIInfo(UIInfo& info) {
  RoundFiguresUI::SetUIInfo(info);
  info.isTickUpdate = true;
}

void GameSettleUI::OnBind() {
  Com().btn_close->onClick.Add({this, &GameSettleUI::CloseAndStartNewRound});
}

void GameSettleUI::AddListener() {
  RoundFiguresUI::AddListener();
  Listen(AppMsg::UIEvent_UIClose, &GameSettleUI::Update);  // it may have lain over this one
}

void GameSettleUI::OnOpen(const Payload& isRecord) {
  RoundFiguresUI::OnOpen({});
  const PlayerGameData& data = *PlayerGameData::Instance();
  Com().text_score->SetText(WriteNumber(data.roundScore));
  const auto best = static_cast<std::int64_t>(data.prefs->max_score);
  Com().text_best->SetText(GetText(isRecord.Or(false) ? "Round_Record" : "Round_Best", WriteNumber(best)));
  left_.Open(*Com().frame, *Com().left);
  if (isRecord.Or(false)) baseUI->SetVisible(false);  // the news of it comes first
}

void GameSettleUI::CloseAndStartNewRound() {
  Close();
  RoundOffers::Clear();
  PlayerGameData::Instance()->StartNextRound();
}

}  // namespace velomir
