#include "app/game/props/game_rocket_model.h"

#include "app/base/events/round.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/game/table/round_offers.h"
#include "app/session/task_progress_data.h"
#include "engine/base/random.h"

namespace velomir {

void GameRocketModel::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Balloon_OnClick, &GameRocketModel::OnBalloonClick);
}

void GameRocketModel::OnBalloonClick() {
  const bool isCash =
      GpCardCtrl::TryTriggerReward() && Random::Range(0.f, 1.f) > CommonVOStatic::Get().rocketDiamondRate;
  RoundOffers::Instance()->Open(isCash ? RoundOffer::cash : RoundOffer::giftBox);
  TaskProgressData::Instance()->AddCounterAndNotify("Get_N_Gift_Box_Reward", 1);
}

}  // namespace velomir
