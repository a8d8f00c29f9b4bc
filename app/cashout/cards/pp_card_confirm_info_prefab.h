#pragma once

#include "app/cashout/cards/base_pp_card_dialog.h"
#include "app/cashout/order_form.h"

namespace velomir {

// Takes the order of the card with whose id it is opened: to which e-mail address the money goes, typed
// twice.
class PpCardConfirmInfoPrefab : public BasePpCardOffer<PpCardConfirmInfoCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardConfirmInfoPrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& cardId) override;

  void OnCashOutClick();
  void OnRedeemStatus(bool isTaken);
  void OnDelay() { form_.ShowDelay(); }
  void Refresh() override;

  OrderForm form_;
};

}  // namespace velomir
