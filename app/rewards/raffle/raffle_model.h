#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/protocol/operation.h"
#include "app/protocol/raffle.h"
#include "framework/core/base_model.h"

namespace velomir {

constexpr int kRaffleDollars = 3;  // the type of a prize in cash; others are diamonds

// "$1" or "1,000".
std::string GetPrizeText(int type, int value);

// The raffle, as the server last told it. Prizes are counted from the first place down, offers as in the
// shop.
class RaffleModel : public BaseModel {
 public:
  static constexpr int freeTicketCount = 1;  // for a video

  std::optional<S2C_common_raffle_extra_info_data> extraInfo;
  std::vector<HistoryInfo> history;  // the latest winner last
  bool isHistoryKnown = false;

  // None when there aren't so many.
  const RaffleReward* GetReward(int place) const;
  const RaffleTicket* GetOffer(int index) const;

  // What the player has to pay: each purchase in a draw makes the next one cheaper.
  int GetPrice(int index) const;
  // The first offer is to be had for a video now and then.
  bool IsAdTicketReady(int index) const;
  // When the next one is; 0 if there is one now.
  std::int64_t GetNextAdTicketTime() const;
  // Before the server tells its own counts.
  void CountBought(int index);
  void CountAdTicket();
  // That the best prize of the player's tickets is this one.
  double GetWinChance(int place) const;
  // All tickets are taken, and the draw has a time.
  bool IsRevealPending() const { return extraInfo && extraInfo->reveal_time != 0; }

  // What the player can fetch now, and hasn't asked for yet.
  bool HasPrize() const;
  bool HasFreeTicket() const;

 private:
  double GetSaleRate(int index) const;
};

}  // namespace velomir
