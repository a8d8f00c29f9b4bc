#pragma once

#include <string>

#include "app/cashout/redeem/redeem_offer.h"
#include "app/protocol/balance.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Turns diamonds into gift cards and dollars, and these dollars into payments.
class RedeemCtrl : public BaseCtrl {
 public:
  static Ref<RedeemCtrl> Instance();

  // FreshGiftCard tells when its cards are there.
  void RequestGiftList(const std::string& country);
  // UpdateUI_RedeemCountryList brings those that have gift cards.
  void RequestCountries();
  // How the orders stand, and the active days that are left for new ones.
  void RequestRecords();

  // FinishCardRedeem tells whether the server has taken it, once the player has confirmed it.
  void Order(const RedeemOffer& offer, const std::string& email);
  // As many diamonds as one exchange takes. FinishExchange tells how many dollars they have brought, 0 if the
  // server has refused.
  void Exchange();

 private:
  void AddServerListener() override;
  void OnGiftList(const S2C_gift_list& message);
  void OnCountries(const S2C_gift_country& message);
  void OnRedeem(const S2C_redeem& reply);
  void OnRedeemCash(const S2C_redeem_cash& reply);
  void Send(const RedeemOffer& offer, const std::string& email);
  void OnExchange(const S2C_credit2USD& reply, double dollars);
  void Finish(bool isTaken);
};

}  // namespace velomir
