#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/PpCard.h"

namespace velomir {

// The cash window in front of the cards' page. Players have the way to the page itself, which tells more.
class GiftCardRedeemPrefab : public BaseDialog<GiftCardRedeemCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabGpCardGiftCardRedeemPrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { Refresh(); }

  void Refresh();
  void OnRedeemClick();
};

}  // namespace velomir
