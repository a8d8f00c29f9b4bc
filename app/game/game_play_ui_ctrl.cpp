#include "app/game/game_play_ui_ctrl.h"

#include "app/boot/events.h"
#include "app/game/game_play_world.h"

namespace velomir {

void GamePlayUICtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &GamePlayUICtrl::OnGameStart);
  Listen(UICtrlMsg_Logic::UIEvent_GameSuceess, &GamePlayUICtrl::OnGameSuccess);
}

void GamePlayUICtrl::OpenUI(const Payload&) {
  GamePlayWorld::Create();
}

void GamePlayUICtrl::OnGameStart() {
  OpenUI({});
}

void GamePlayUICtrl::OnGameSuccess() {
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
}

}  // namespace velomir
