#pragma once

#include "app/base/events/raffle.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/C504_raffle.h"

namespace velomir {

// Somebody who has won, as a HistoryInfo.
class RaffleHistoryItem : public ItemView<LotteryRankItemCom> {
 public:
  void Refresh() override;
};

// The winners of past draws, the latest first.
class LotteryRankUI : public Dialog<LotteryRankCom> {
 private:
  void OnOpen(const Payload&) override;

  ItemRows<RaffleHistoryItem> rows_;
};

struct LotteryRankUICtrl
    : DialogCtrl<LotteryRankUI, UICtrlMsg::C_OpenLotteryRankUI, UICtrlMsg::C_CloseLotteryRankUI> {};

}  // namespace velomir
