#include "app/game/props/game_rocket_model.h"

#include "app/base/events/cash.h"
#include "app/base/events/props.h"
#include "app/base/events/round.h"
#include "app/config/constant_tables.h"
#include "app/game/props/round_offers.h"
#include "app/game/table/game_play_define.h"
#include "app/session/common_data_helper.h"
#include "app/session/task_progress_data.h"
#include "engine/base/random.h"

namespace velomir {

void GameRocketModel::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Balloon_OnClick, &GameRocketModel::OnBalloonClick);
}

void GameRocketModel::OnBalloonClick() {
  const bool canBeCash =
      HasListener(UICtrlMsg_Logic::PPCardUI_Open) && CommonDataHelper::Instance()->IsGiftsSwitchOn();
  if (canBeCash && Random::Range(0.f, 1.f) > CommonVOStatic::Get().rocketDiamondRate) {
    RoundOffers::Instance()->Add({this, [] { Raise(UICtrlMsg_Logic::PPCardUI_Open); }});
  } else {
    Raise(UICtrlMsg_Logic::Ctrl_RewardOpen, DiamondRewardType::lihe);
  }
  TaskProgressData::Instance()->AddCounterAndNotify("Get_N_Gift_Box_Reward", 1);
}

}  // namespace velomir
