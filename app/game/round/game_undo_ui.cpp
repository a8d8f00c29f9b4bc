#include "app/game/round/game_undo_ui.h"

#include "app/base/events/round.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void GameUndoUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void GameUndoUI::OnBind() {
  Com().btn_close->onClick.Add({this, &GameUndoUI::Close});
  Com().btn_free->onClick.Add({this, &GameUndoUI::OnFreeClick});
}

void GameUndoUI::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Undo_Cold, &GameUndoUI::OnUndoCold);
}

void GameUndoUI::OnOpen(const Payload&) {
  OnUndoCold(PreferencesMgr::Instance()->undoDuration);
}

void GameUndoUI::OnUndoCold(int endTime) {
  const bool isPaused = endTime > 0;
  Com().cont_state->Select(isPaused ? GameUndoComponent::State::paused : GameUndoComponent::State::offer);
  if (!isPaused) return;
  const auto left = std::max<std::int64_t>(0, DateTimeMgr::GetServerCurrTimeInterval(endTime));
  Com().text_cd->SetText("Next CD: " + DateTimeMgr::GetIntervalHMSTextEn(left));
}

void GameUndoUI::OnFreeClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::prop_magic_ad_btn_click);
  ChannelMgr::Instance()->ShowRewardVideo({this, &GameUndoUI::OnVideoResult}, "UNDO");
}

void GameUndoUI::OnVideoResult(bool isWatched) {
  if (!isWatched) return;
  CommonDataHelper::Instance()->CountVideoWatched();
  ++PreferencesMgr::Instance()->propUseCount1;
  Close();
  PlayerGameData::Instance()->CountUndo();
  ChannelMgr::Instance()->SendEvent(StatisticConst::prop_magic_ad_btn_click_success);
}

void GameUndoUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::Ctrl_UndoOpen, &GameUndoUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::Ctrl_UndoClose, &GameUndoUICtrl::CloseUI);
}

}  // namespace velomir
