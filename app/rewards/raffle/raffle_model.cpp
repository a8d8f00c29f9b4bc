#include "app/rewards/raffle/raffle_model.h"

#include <algorithm>
#include <cmath>

#include "app/config/written.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

// Where the prizes stand in the server's list.
constexpr int kRewardOrder[] = {1, 0, 2};

// How often each offer was bought in this draw.
constexpr int S2C_common_raffle_extra_info_data::*kBought[] = {
    &S2C_common_raffle_extra_info_data::cur_buy_cnt0, &S2C_common_raffle_extra_info_data::cur_buy_cnt1,
    &S2C_common_raffle_extra_info_data::cur_buy_cnt2};

const Conf& GetConf() {
  return CommonDataHelper::Instance()->GetLoginConf();
}

template<class Row>
const Row* RowAt(const std::vector<Row>& rows, int index) {
  return index >= 0 && index < std::ssize(rows) ? &rows[index] : nullptr;
}

bool IsOffered(const char* message) {
  return CommonDataHelper::Instance()->IsGiftsSwitchOn() && Outbox::Instance()->GetWaiting(message).empty();
}

}  // namespace

std::string GetPrizeText(int type, int value) {
  return type == kRaffleDollars ? GetMoneyText(value) : WriteNumber(value);
}

const RaffleReward* RaffleModel::GetReward(int place) const {
  return place >= 0 && place < std::ssize(kRewardOrder) ? RowAt(GetConf().reward, kRewardOrder[place])
                                                        : nullptr;
}

const RaffleTicket* RaffleModel::GetOffer(int index) const {
  return RowAt(GetConf().shop, index);
}

bool RaffleModel::HasPrize() const {
  return extraInfo && extraInfo->rank != 0 && extraInfo->last_reward == 1 &&
         IsOffered(C2S_get_common_raffle_reward::wireName);
}

bool RaffleModel::HasFreeTicket() const {
  return extraInfo && extraInfo->is_free == 1 && IsOffered(C2S_common_raffle_pool_free_ticket::wireName);
}

double RaffleModel::GetSaleRate(int index) const {
  if (!extraInfo || index < 0 || index >= std::ssize(kBought)) return 0;
  const auto bought = static_cast<float>((*extraInfo).*kBought[index]);
  return std::min(GetConf().sale_rate * bought, GetConf().sale_max);
}

int RaffleModel::GetPrice(int index) const {
  const RaffleTicket* offer = GetOffer(index);
  if (!offer) return 0;
  constexpr double kInexact = 0.001;  // of the rate, which is no whole number
  return static_cast<int>(std::ceil((1 - GetSaleRate(index)) * offer->price - kInexact));
}

bool RaffleModel::IsAdTicketReady(int index) const {
  return index == 0 && extraInfo && extraInfo->ad_lefts > 0 && GetNextAdTicketTime() == 0;
}

std::int64_t RaffleModel::GetNextAdTicketTime() const {
  if (!extraInfo) return 0;
  if (extraInfo->ad_lefts == 0) return DateTimeMgr::GetServerNextDay();
  const std::int64_t next = extraInfo->last_ad_buy_time + std::int64_t{GetConf().ad_wait_time} * 60;
  return next > DateTimeMgr::GetServerCurrTimestamp() ? next : 0;
}

void RaffleModel::CountBought(int index) {
  ++((*extraInfo).*kBought[index]);
}

void RaffleModel::CountAdTicket() {
  extraInfo->ad_lefts = std::max(0, extraInfo->ad_lefts - 1);
  extraInfo->last_ad_buy_time = static_cast<int>(DateTimeMgr::GetServerCurrTimestamp());
}

// The server tells the half of it.
double RaffleModel::GetWinChance(int place) const {
  if (!extraInfo || !extraInfo->probability || extraInfo->ticket == 0) return 0;
  const Probability& half = *extraInfo->probability;
  const float chances[] = {half.reward1, half.reward2, half.reward3};
  return place >= 0 && place < std::ssize(chances) ? 2 * chances[place] : 0;
}

}  // namespace velomir
