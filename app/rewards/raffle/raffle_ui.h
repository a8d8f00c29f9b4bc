#pragma once

#include "app/base/events/raffle.h"
#include "app/lobby/pages/base_page.h"
#include "app/rewards/raffle/raffle_model.h"
#include "framework/ui/countdown.h"
#include "framework/ui/item_rows.h"
#include "screens/C504_raffle.h"

namespace velomir {

// A prize, by its place from 0, and the player's chance of it.
class RaffleRewardItem : public ItemView<LotteryAwardsChanceBinding> {
 public:
  void Refresh() override;
};

// An offer of the ticket shop, by its position. The first one is to be had for a video now and then.
class RaffleTicketItem : public ItemView<ShopCellCom> {
 public:
  void AddListeners() override;
  void Refresh() override;
};

// The raffle. It follows the server while it is open.
class RaffleUI : public BasePrefab<RaffleComponent, UILayerType::Top> {
 public:
  void RefreshAll();
  void RefreshWinner();

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override;
  void Refresh() override;
  void Ask() override { Raise(CtrlMsg::ReqRaffleBasicInfo); }
  void OnClose() override;
  void OnRulesRead();
  void OnNews();
  void OnTickets(const std::string& mistake);
  void ShowTerms();
  void RefreshPool();
  void ShowFreeTickets();
  void OpenWinners();

  ItemRows<RaffleRewardItem> prizes_;
  ItemRows<RaffleTicketItem> offers_;
  Countdown countdown_, untilFreeTicket_;
  std::int64_t revealTime_ = 0;  // that the countdown runs to
  Ref<TimerInfo> refresh_;       // from the moment when the rules are out of the way
};

class RaffleUICtrl : public DialogCtrl<RaffleUI, UICtrlMsg::C_OpenRaffleUI, UICtrlMsg::C_CloseRaffleUI> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  bool IsGreetingDue() const;
  void Greet();

  bool hasGreeted_ = false;
};

}  // namespace velomir
