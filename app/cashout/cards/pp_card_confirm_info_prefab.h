#pragma once

#include "app/config/cashout_tables.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/PpCard.h"

namespace velomir {

// Takes the order of the card with whose id it is opened: to which e-mail address the money goes, typed
// twice.
class PpCardConfirmInfoPrefab : public BaseDialog<PpCardConfirmInfoCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardConfirmInfoPrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& cardId) override;

  void OnCashOutClick();
  void OnRedeemStatus(bool isTaken);

  const PpCardVO* card_ = nullptr;
};

}  // namespace velomir
