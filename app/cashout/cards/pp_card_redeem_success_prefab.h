#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"

namespace velomir {

// Congratulates on an order in general words. The game itself shows how the order stands instead
// (PpCardRedeemSuccessTipPrefab).
class PpCardRedeemSuccessPrefab : public BasePpCardDialog<PpCardRedeemSuccessCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardRedeemSuccessPrefab;
};

}  // namespace velomir
