#pragma once

#include "app/config/written.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/protocol/activity.h"
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// What the two screens after a won round have in common: its figures, as they are when the screen opens, and
// the player's place in the ranking once the server tells it.
template<class Component>
class RoundFiguresUI : public Dialog<Component> {
 protected:
  using Dialog<Component>::Com;

  void SetUIInfo(UIInfo& info) override {
    Dialog<Component>::SetUIInfo(info);
    info.isDeafAtFirst = true;
  }
  void AddListener() override { this->ListenMessage(&RoundFiguresUI::OnRankingReply); }

  void OnOpen(const Payload&) override {
    const PlayerGameData& data = *PlayerGameData::Instance();
    Com().text_moves->value->SetText(WriteNumber(data.roundMoves));
    Com().text_time->value->SetText(DateTimeMgr::GetIntervalMSTextEn(data.roundTime));
    Com().text_rank->value->SetText("–");
    const int gained = CreditService::Instance()->GetIncome() - Find<GamePlayUICtrl>()->creditSnapshot;
    Com().text_coin->value->SetText(WriteNumber(std::max(0, gained)));
  }

 private:
  void OnRankingReply(const S2C_ranking_v2& message) {
    if (!message.err.empty() || !message.data || !message.data->cur_season) return;
    const auto& own = message.data->cur_season->personal_ranking;
    if (own && own->num > 0) Com().text_rank->value->SetText(WriteNumber(own->num));
  }
};

}  // namespace velomir
