#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/PpCard.h"

namespace velomir {

// How an order stands. Opened with its record.
class PpCardRedeemSuccessTipPrefab : public BaseDialog<PpCardRedeemSuccessTipCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::PpCardRedeemSuccessTipPrefab;

 private:
  void OnBind() override;
  void OnOpen(const Payload& order) override;
};

}  // namespace velomir
