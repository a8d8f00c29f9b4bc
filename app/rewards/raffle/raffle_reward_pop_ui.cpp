#include "app/rewards/raffle/raffle_reward_pop_ui.h"

#include <algorithm>

#include "app/config/written.h"
#include "app/rewards/raffle/raffle_model.h"
#include "app/session/common_data_helper.h"
#include "framework/core/module_mgr.h"

namespace velomir {

using Place = RaffleRewardPopBinding::Place;

void RaffleRewardPopUI::OnBind() {
  Com().btn_claim->onClick.Add({this, &RaffleRewardPopUI::Close});
}

void RaffleRewardPopUI::OnOpen(const Payload& mode) {
  mode_ = mode.Or(RaffleRewardPopMode::reward);
  mode_ == RaffleRewardPopMode::reward ? ShowReward() : ShowFreeTicket();
}

// Taken on another phone, it goes without being fetched.
void RaffleRewardPopUI::Refresh() {
  const RaffleModel& raffle = *Find<RaffleModel>();
  const bool isThere = mode_ == RaffleRewardPopMode::reward ? raffle.HasPrize() : raffle.HasFreeTicket();
  if (!isThere) CloseAtOnce();
}

void RaffleRewardPopUI::ShowReward() {
  const auto& info = *Find<RaffleModel>()->extraInfo;
  const bool isDollars = info.reward_type == kRaffleDollars;
  Com().cont_place->Select(std::clamp<int>(info.rank - 1, Place::first, Place::fourth));
  Com().offer->SetPicture(isDollars ? "reward/cash" : "reward/gems");
  Com().offer->amount->SetText(GetPrizeText(info.reward_type, isDollars ? info.USDs : info.credit));
}

void RaffleRewardPopUI::ShowFreeTicket() {
  Com().cont_place->Select(Place::free);
  Com().offer->SetPicture("reward/ticket");
  Com().offer->amount->SetText(WriteNumber(CommonDataHelper::Instance()->GetLoginConf().daily_free));
}

void RaffleRewardPopUI::OnCloseUIAnimEnd() {
  Raise(mode_ == RaffleRewardPopMode::reward ? CtrlMsg::GetRaffleRewardMsg : CtrlMsg::GetFreeOrADTicketMsg);
}

}  // namespace velomir
