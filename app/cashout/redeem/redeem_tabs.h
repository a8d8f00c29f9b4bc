#pragma once

#include "app/cashout/redeem_offer.h"
#include "framework/ui/item_rows.h"
#include "screens/C503_redeem.h"

namespace velomir {

// A RedeemOffer in a list. It leads to its order, which says what is still missing.
class RedeemItem : public ItemView<CashCardBinding> {
 public:
  void AddListeners() override;
  void Refresh() override;

 protected:
  virtual void Open();
};

// The pages of the redeem screen. `SetData({})` shows how things stand now.

class GiftRedeemTab : public ItemView<GiftRedeemComponent> {
 public:
  void Refresh() override;

 private:
  ItemRows<RedeemItem> rows_;
};

class PayPalRedeemTab : public ItemView<PayPalRedeemComponent> {
 public:
  void Refresh() override;

 private:
  ItemRows<RedeemItem> rows_;
};

class CashRedeemTab : public ItemView<CashRedeemCom> {
 public:
  void AddListeners() override;
  void Refresh() override;
  void ShowAnswer(double dollars);  // as in FinishExchange

 private:
  void OnRedeemClick();
  void ShowTerms();
};

}  // namespace velomir
