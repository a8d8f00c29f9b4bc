#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "app/protocol/redeem.h"

namespace velomir {

// How an order stands. Opened with its record, and follows the server's.
class PpCardRedeemSuccessTipPrefab : public BasePpCardDialog<PpCardRedeemSuccessTipCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::PpCardRedeemSuccessTipPrefab;

 private:
  void AddListener() override;
  void OnOpen(const Payload& order) override;
  void OnRedeemHistory();
  void Show(const SpecCoinRecordData& order);

  int cardId_ = 0;
};

}  // namespace velomir
