#pragma once

#include "app/protocol/message.h"

namespace velomir {

struct Probability {
  float reward1 = 0;
  float reward2 = 0;
  float reward3 = 0;
  FIELDS(Probability, reward1, reward2, reward3)
};

// The player's standing in the raffle. Times are server seconds.
struct S2C_common_raffle_extra_info_data {
  int ticket = 0;
  int rank = 0;
  double progress = 0;  // of the current pool, 0 to 1
  int is_free = 0;      // 1: a free ticket waits
  std::int64_t reveal_time = 0;
  std::int64_t now = 0;
  int last_reward = 0;  // 1, with a rank: a prize waits
  int credit = 0;
  int USDs = 0;
  int reward_type = 0;  // 2: credits, else dollars
  std::optional<Probability> probability;
  int last_ad_buy_time = 0;
  int ad_lefts = 0;
  int cur_buy_cnt0 = 0;  // bought of each offer
  int cur_buy_cnt1 = 0;
  int cur_buy_cnt2 = 0;
  FIELDS(S2C_common_raffle_extra_info_data, ticket, rank, progress, is_free, reveal_time, now, last_reward,
         credit, USDs, reward_type, probability, last_ad_buy_time, ad_lefts, cur_buy_cnt0, cur_buy_cnt1,
         cur_buy_cnt2)
};

// Somebody who has won.
struct HistoryInfo {
  int NO = 0;  // of the draw
  std::string name;
  std::string icon;
  std::string country;
  int revealed_time = 0;
  int ticket = 0;
  int price = 0;  // what the prize is worth in its currency
  int type = 3;   // as in RaffleReward
  FIELDS(HistoryInfo, NO, name, icon, country, revealed_time, ticket, price, type)
};
struct S2C_common_raffle_history_data {
  std::vector<HistoryInfo> history;
  FIELDS(S2C_common_raffle_history_data, history)
};

struct C2S_common_raffle_pool_buy_ticket_data {
  int price_type = 0;  // position of the offer
  int price = 0;       // what the player was shown
  FIELDS(C2S_common_raffle_pool_buy_ticket_data, price_type, price)
};
struct C2S_common_raffle_pool_free_ticket_data {
  bool ad = false;  // earned with a watched advert
  FIELDS(C2S_common_raffle_pool_free_ticket_data, ad)
};

MESSAGE_TO_SERVER(C2S_common_raffle_extra_info, NoData)
MESSAGE_FROM_SERVER(S2C_common_raffle_extra_info, S2C_common_raffle_extra_info_data)
MESSAGE_TO_SERVER(C2S_common_raffle_history, EmptyData)
MESSAGE_FROM_SERVER(S2C_common_raffle_history, S2C_common_raffle_history_data)
MESSAGE_TO_SERVER(C2S_common_raffle_pool_buy_ticket, C2S_common_raffle_pool_buy_ticket_data)
MESSAGE_FROM_SERVER(S2C_common_raffle_pool_buy_ticket, EmptyData)
MESSAGE_TO_SERVER(C2S_common_raffle_pool_free_ticket, C2S_common_raffle_pool_free_ticket_data)
MESSAGE_FROM_SERVER(S2C_common_raffle_pool_free_ticket, EmptyData)
MESSAGE_TO_SERVER(C2S_get_common_raffle_reward, EmptyData)
MESSAGE_FROM_SERVER(S2C_get_common_raffle_reward, EmptyData)

}  // namespace velomir
