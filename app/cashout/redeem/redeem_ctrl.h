#pragma once

#include <string>

#include "app/cashout/redeem_offer.h"
#include "app/protocol/balance.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

// RedeemGifts and RedeemPayPal, for diamonds or collected cards, and for dollars.
struct RedeemGiftsRequest {
  std::string email;
  RedeemOffer gift;
};
struct RedeemPayPalRequest {
  std::string email;
  RedeemOffer row;
};

// Turns diamonds into gift cards and dollars, and these dollars into payments, as events ask for it. Orders
// end with FinishCardRedeem, which tells what became of them.
class RedeemCtrl : public BaseCtrl {
 public:
  static Ref<RedeemCtrl> Instance();

  // FreshGiftCard tells when its cards are there.
  void RequestGiftList(const std::string& country);
  // UpdateUI_RedeemCountryList brings those that have gift cards.
  void RequestCountries();

 private:
  void AddListener() override;
  void AddServerListener() override;

  void OnGameStart();
  void OnInitRedeemInfo();
  void OnRequestRedeemRecord(const Payload& field);
  void RequestInfoField(const std::string& field, int count);
  void OnRedeemGifts(const RedeemGiftsRequest& request);
  void OnRedeemPayPal(const RedeemPayPalRequest& request);
  void OnRedeemCash();

  void On_S2C_gift_list(const S2C_gift_list& message);
  void On_S2C_gift_country(const S2C_gift_country& message);
  void On_S2C_redeem(const S2C_redeem& reply, std::string email);
  void On_S2C_redeem_cash(const S2C_redeem_cash& reply, std::string email);
  void On_S2C_credit2USD(const S2C_credit2USD& reply, double dollars);
  void Finish(const BaseS2CJsonProto& reply, const char* taken, const std::string& email, const char* field);

  Ref<TimerInfo> infoPollTimer_;
};

}  // namespace velomir
