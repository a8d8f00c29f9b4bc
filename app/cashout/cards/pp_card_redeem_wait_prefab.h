#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/ui/countdown.h"
#include "screens/PpCard.h"

namespace velomir {

// Today's cards are gone: tells when there are new ones.
class PpCardRedeemWaitPrefab : public BaseDialog<PpCardRedeemWaitCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardRedeemWaitPrefab;

 private:
  void OnBind() override;
  void OnOpen(const Payload&) override;

  Countdown countdown_;
};

}  // namespace velomir
