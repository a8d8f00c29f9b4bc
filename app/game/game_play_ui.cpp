#include "app/game/game_play_ui.h"

#include "app/game/game_play_ui_model.h"
#include "app/lobby/tips_ui.h"
#include "app/session/player_game_data.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {

void GamePlayUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Bottom;  // every other screen lies over it
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void GamePlayUI::OnBind() {
  PlayInterfaceCom& com = Com();
  com.gp_combo->SetVisible(false);
  com.btn_hints->onClick.Add({this, &GamePlayUI::OnHintsClick});
  com.btn_undo->onClick.Add({this, &GamePlayUI::OnUndoClick});
  com.com_magic->onClick.Add({this, &GamePlayUI::OnMagicClick});
  Lead(*com.btn_task, "我是一个每日任务..", UICtrlMsg::C_OpenTaskAchievementUI);
  Lead(*com.btn_spin, "我是一个转盘..", UICtrlMsg_Logic::Ctrl_SpinOpen);
  Lead(*com.btn_games, "我是一个游戏菜单..", UICtrlMsg_Logic::Ctrl_GameModeOpen);
  Lead(*com.btn_themes, "我是一个皮肤商店..", UICtrlMsg_Logic::Ctrl_ThemesOpen);
  Lead(*com.com_rocket, "我是一个火箭..", UICtrlMsg_Logic::Ctrl_RocketOpen);
}

void GamePlayUI::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Score, &GamePlayUI::OnUpdateScore);
  Listen(GamePlayUIModelMsg::UIEvent_Move, &GamePlayUI::OnUpdateMove);
  Listen(GamePlayUIModelMsg::UIEvent_Time, &GamePlayUI::OnUpdateTime);
  Listen(GamePlayUIModelMsg::UIEvent_Rocket, &GamePlayUI::OnRocket);
  Listen(GamePlayUIModelMsg::UIEvent_Magic_Count, &GamePlayUI::OnMagicCount);
  Listen(GamePlayUIModelMsg::UIEvent_Play_Mode, &GamePlayUI::OnPlayMode);
  Listen(GamePlayUIModelMsg::UIEvent_Magic_Tip, &GamePlayUI::OnMagicTip);
}

void GamePlayUI::OnOpen(const Payload&) {
  ShowProps();
}

void GamePlayUI::OnClose() {
  StopClock();
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &GamePlayUI::HideCombo});
}

// --- The round's figures

void GamePlayUI::OnUpdateScore(int score) {
  Com().text_score->SetText(score);
}
void GamePlayUI::OnUpdateTime(int seconds) {
  Com().text_time->SetText(DateTimeMgr::GetIntervalMSTextEn(seconds));
}
void GamePlayUI::OnUpdateMove(int moves) {
  Com().text_move->SetText(moves);
}

void GamePlayUI::OnPlayMode() {
  const bool isMulti = PlayerGameData::Instance()->gameMode == GameMode::Multi;
  Com().cont_gameState->Select(isMulti ? PlayInterfaceCom::GameState::multi
                                       : PlayInterfaceCom::GameState::single);
  OnUpdateScore(0);
  OnUpdateTime(0);
  OnUpdateMove(0);
  Find<GamePlayUIModel>()->ResetPenaltyTicks();
  if (!clockTimer_) clockTimer_ = TimerUtil::GlobalTimer()->AddLoopTimer(1, {this, &GamePlayUI::OnClockTick});
}

void GamePlayUI::OnClockTick() {
  Find<GamePlayUIModel>()->TickSecond();
}

void GamePlayUI::StopClock() {
  if (clockTimer_) clockTimer_->Dispose();
  clockTimer_ = nullptr;
}

void GamePlayUI::DisplayCombo(int count) {
  Com().gp_combo->SetVisible(true);
  Com().text_number2->SetText(fmt::format("x{}", count));
  TimerUtil::GlobalSimpleTimer()->AddTimer(1, {this, &GamePlayUI::HideCombo});
}

void GamePlayUI::HideCombo() {
  Com().gp_combo->SetVisible(false);
}

// --- Props

void GamePlayUI::ShowProps() {
  OnRocket();
  OnMagicCount();
}

void GamePlayUI::OnRocket() {
  const int seconds = PlayerGameData::Instance()->prefs->rocketDuration;
  PropSlotCom& rocket = *Com().com_rocket;
  rocket.cont_downTime->Select(seconds > 0 ? PropSlotCom::DownTime::on : PropSlotCom::DownTime::off);
  if (seconds > 0) rocket.text_downTime->SetText(DateTimeMgr::GetIntervalHMSTextEn(seconds));
}

void GamePlayUI::OnMagicCount() {
  const int count = PlayerGameData::Instance()->prefs->magicCount;
  PropSlotCom& magic = *Com().com_magic;
  magic.cont_propCount->Select(count > 0 ? PropSlotCom::PropCount::some : PropSlotCom::PropCount::none);
  if (count > 0) magic.text_propNumber->SetText(count);
}

void GamePlayUI::OnMagicTip(bool isWorking) {
  Com().cont_diamondMode->Select(isWorking ? PlayInterfaceCom::DiamondMode::on
                                           : PlayInterfaceCom::DiamondMode::off);
}

// --- Buttons

template<class Event>
void GamePlayUI::Lead(UiObject& button, const char* note, Event event) {
  button.onClick.Add({this, [note, event] {
                        Log::Info("{}", note);
                        OpenFeature(event);
                      }});
}

void GamePlayUI::OnHintsClick() {
  Log::Info("我是一个提示..");
  Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
}

void GamePlayUI::OnUndoClick() {
  Log::Info("我是一个撤回..");
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
}

void GamePlayUI::OnMagicClick() {
  Log::Info("我是一个魔术棒..");
  if (PlayerGameData::Instance()->prefs->magicCount > 0) {
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  } else {
    OpenFeature(UICtrlMsg_Logic::Ctrl_MagicOpen);
  }
}

}  // namespace velomir
