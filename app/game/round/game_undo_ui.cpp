#include "app/game/round/game_undo_ui.h"

#include <algorithm>

#include "app/ads/videos/paid_videos.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/undo_system.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void GameUndoUI::OnBind() {
  Dialog::OnBind();
  Com().btn_ok->onClick.Add({this, &GameUndoUI::Close});
  Com().btn_free->onClick.Add({this, &GameUndoUI::OnFreeClick});
}

UiObject* GameUndoUI::GetCloseButton() const {
  return (Com().btn_ok->IsShown() ? Com().btn_ok : Com().btn_close).Get();
}

void GameUndoUI::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Undo_Cold, &GameUndoUI::OnUndoCold);
}

void GameUndoUI::OnOpen(const Payload&) {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const CommonVOStatic& common = CommonVOStatic::Get();
  // New tables may have lowered the limit; the one that is offered is made all the same.
  Com().text_left->SetText(GetText("Undo_Left", std::max(1, common.undoCountLimit - prefs.undoCount),
                                   WriteDuration(common.undoCountTimeCool * 60)));
  OnUndoCold(prefs.undoDuration);
}

void GameUndoUI::OnUndoCold(int endTime) {
  using State = GameUndoComponent::State;
  const bool isFree =
      PreferencesMgr::Instance()->undoCount == 0;  // the pause has ended in front of the player
  Com().cont_state->Select(endTime > 0 ? State::paused : isFree ? State::free : State::offer);
  const auto left = std::max<std::int64_t>(0, DateTimeMgr::GetServerCurrTimeInterval(endTime));
  Com().text_cd->SetText(DateTimeMgr::GetTimeLeftText(left));
}

void GameUndoUI::OnFreeClick() {
  if (Com().cont_state->GetPage() == GameUndoComponent::State::free)
    return Find<GameUndoUICtrl>()->MakeUndo();
  ChannelMgr::Instance()->SendEvent(StatisticConst::game_play_undo_ad_btn_click);
  PaidVideos::Instance()->Watch(
      {.scene = QMAdConst::UNDO, .watched = StatisticConst::game_play_undo_ad_btn_click_success});
}

void GameUndoUICtrl::AddListener() {
  DialogCtrl::AddListener();
  PaidVideos::Instance()->SetReward(QMAdConst::UNDO, {this, &GameUndoUICtrl::MakeUndo});
}

// Whoever has closed the offer before its video was proved has played on, and when the game has ended
// meanwhile, there is no step to take back: the next undo is free then.
void GameUndoUICtrl::MakeUndo() {
  const auto takeBack = [isAwaited = IsOpen()] {
    const GamePlayWorld* table = GamePlayWorld::Get();
    const bool isMade = isAwaited && table && table->undoSystem->CanUndo();
    if (isMade) return PlayerGameData::Instance()->CountUndo();
    PreferencesMgr::Instance()->undoCount = PreferencesMgr::Instance()->undoDuration = 0;
  };
  CloseUI({});
  UIMgr::Instance()->WhenGone({this, takeBack});
}

}  // namespace velomir
