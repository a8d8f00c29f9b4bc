#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "framework/ui/countdown.h"

namespace velomir {

// Today's cards are gone: tells when there are new ones.
class PpCardRedeemWaitPrefab : public BasePpCardDialog<PpCardRedeemWaitCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardRedeemWaitPrefab;

 private:
  void OnOpen(const Payload&) override;

  Countdown countdown_;
};

}  // namespace velomir
