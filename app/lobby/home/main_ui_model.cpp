#include "app/lobby/home/main_ui_model.h"

#include <algorithm>

#include "app/base/common_const.h"
#include "app/base/events/challenge.h"
#include "app/base/events/raffle.h"
#include "app/base/events/spin.h"
#include "app/base/events/tasks.h"
#include "app/session/common_data_helper.h"
#include "app/session/task_progress_data.h"

namespace velomir {
namespace {

constexpr int kDailyRewardWaiting = 1;

}  // namespace

bool MainUIModel::HasDailyReward() const {
  const auto isWaiting = [](const auto& day) { return day.second.state == kDailyRewardWaiting; };
  return HasListener(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen) &&
         std::ranges::any_of(PreferencesMgr::Instance()->daily_challenge, isWaiting);
}

bool MainUIModel::HasCheckIn() const {
  return CommonDataHelper::Instance()->IsCheckInDue();
}

bool MainUIModel::HasFinishedTask() const {
  return HasListener(UICtrlMsg::C_OpenTaskAchievementUI) && TaskProgressData::Instance()->AnyTaskFinished();
}

bool MainUIModel::HasSpin() const {
  return HasListener(UICtrlMsg_Logic::Ctrl_SpinOpen) && PreferencesMgr::Instance()->spinColdStamp == 0;
}

bool MainUIModel::HasFriendsReward() const {
  const auto& friends = CommonDataHelper::Instance()->GetInfoData().invite_wakeup;
  return friends && friends->summary && friends->summary->pending > 0;
}

bool MainUIModel::IsRaffleOpen() const {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  return HasListener(UICtrlMsg::C_OpenRaffleUI) && (player.IsGiftsSwitchOn() || player.IsAgeWanted());
}

bool MainUIModel::HasRaffleNews() const {
  return IsRaffleOpen() && CommonConst::RaffleRedPiont();
}

}  // namespace velomir
