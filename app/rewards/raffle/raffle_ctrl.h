#pragma once

#include "app/rewards/raffle/raffle_model.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/module_mgr.h"

namespace velomir {

// Asks the server for everything about the raffle, and keeps what it tells.
class RaffleCtrl : public BaseCtrl {
 private:
  void OnInit() override { model_ = Find<RaffleModel>(); }
  void AddListener() override;
  void AddServerListener() override;

  void ShowRules();
  void OnRulesRead();
  void RequestBasicInfo();
  void RequestExtraInfo();
  void RequestHistory();
  void StartAnew();
  void OnExtraInfo(const S2C_common_raffle_extra_info& reply);
  void AwaitNews();
  void OnHistory(const S2C_common_raffle_history& reply);

  void BuyTicket(int index);
  void OnBought(const S2C_common_raffle_pool_buy_ticket& reply, int index, int tickets);
  void OnGetTicket(const Payload& isForVideo);
  void GetFreeTicket();
  void OnFreeTicket(const S2C_common_raffle_pool_free_ticket& reply);
  void PayVideo();
  void GetPrize();
  void OnPrizeGone(const S2C_get_common_raffle_reward& reply);
  void OnPrize(const S2C_get_common_raffle_reward& reply, int diamonds, int dollars);
  void TakeTickets(const std::string& mistake, int count);

  Ref<RaffleModel> model_;
  bool isTellingRules_ = false;
  // Asked for, and not answered yet.
  bool isExtraInfoPending_ = false;
  bool isHistoryPending_ = false;
};

}  // namespace velomir
