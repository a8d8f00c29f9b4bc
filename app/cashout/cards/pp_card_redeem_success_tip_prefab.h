#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/protocol/redeem.h"
#include "framework/ui/countdown.h"

namespace velomir {

// How an order stands, and by when its money comes. Opened with its record, and follows the server's.
class PpCardRedeemSuccessTipPrefab : public BasePpCardDialog<PpCardRedeemSuccessTipCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::PpCardRedeemSuccessTipPrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload& order) override;
  void OnClose() override { PPCardCtrl::Instance()->RequestRedeemHistory(); }
  void OnRedeemHistory();
  void Show(const SpecCoinRecordData& order);
  void ShowStatus();

  SpecCoinRecordData order_;
  OrderCountdown stage_;
  Countdown countdown_;
};

}  // namespace velomir
