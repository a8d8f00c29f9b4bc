#include "app/boot/start/load_ctrl.h"

#include "app/base/events/start.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "app/session/qm_global_ctrl.h"

namespace velomir {

void LoadCtrl::AddListener() {
  Listen(CtrlMsg::Game_StartBefore, &LoadCtrl::OnGameStartBefore);
}

void LoadCtrl::OnGameStartBefore() {
  PlayerGameData::Instance()->Init();
  CommonDataHelper::Instance()->Init();
  if (QmGlobalCtrl::Instance()->IsNewPlayer()) PlayerGameData::Instance()->EnsureStarterMagic();
  Raise(CtrlMsg::GameStartProcess);
}

}  // namespace velomir
