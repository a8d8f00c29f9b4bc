#include "app/game/round/game_retry_ui.h"

#include "app/config/text.h"
#include "app/game/round/round_results.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/save_system.h"
#include "app/session/player_game_data.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

std::string GetUndoPrice() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const auto pause = DateTimeMgr::GetServerCurrTimeInterval(prefs.undoDuration);
  if (prefs.undoDuration > 0 && pause > 0) {
    return GetText("Undo_Resting", DateTimeMgr::GetTimeLeftText(pause));
  }
  return GetText(prefs.undoCount > 0 ? "Undo_Video" : "Undo_Free");
}

// What may still save the round.
std::string GetWaysBack() {
  const GamePlayWorld* table = GamePlayWorld::Get();
  if (!table) return GetUndoPrice();
  std::string ways = table->saveSystem->deadEnd.IsDealLost() ? GetText("Undo_Useless") : GetUndoPrice();
  const bool hasWand = PlayerGameData::Instance()->HasMagic();
  if (hasWand && !table->hintSystem->BuildHints(HintType::magic).empty()) {
    ways += "\n" + GetText("Wand_May_Help");
  }
  return ways;
}

}  // namespace

void GameRetryUI::SetUIInfo(UIInfo& info) {
  Dialog::SetUIInfo(info);
  info.isTickUpdate = info.isDeafAtFirst = true;
}

void GameRetryUI::OnBind() {
  Dialog::OnBind();
  Com().btn_back->onClick.Add({this, &GameRetryUI::OnBack});
  Com().btn_newTurn->onClick.Add({this, &GameRetryUI::OnNewTurn});
}

void GameRetryUI::Refresh() {
  Com().text_undo->SetText(GetWaysBack());
}

void GameRetryUI::OnBack() {
  Close();
  PlayerGameData::Instance()->roundCounter = 1;  // the offer stays away for a while
}

void GameRetryUI::OnNewTurn() {
  Close();
  RoundOffers::Clear();
  RoundResults::RecordRoundResult(false);
  PlayerGameData& data = *PlayerGameData::Instance();
  data.StartRound(data.gameMode);  // a challenge is tried again
}

}  // namespace velomir
