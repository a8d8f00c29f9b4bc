#include "app/cashout/redeem/redeem_ctrl.h"

#include "app/base/events/redeem.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/text.h"
#include "app/protocol/info.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/spending.h"
#include "framework/core/module_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {

Ref<RedeemCtrl> RedeemCtrl::Instance() {
  return Find<RedeemCtrl>();
}

void RedeemCtrl::AddServerListener() {
  ListenMessage(&RedeemCtrl::OnGiftList);
  ListenMessage(&RedeemCtrl::OnCountries);
}

// --- What is offered

void RedeemCtrl::RequestGiftList(const std::string& country) {
  C2S_gift_list message;
  message.data.country = country;
  WSNetMgr::Instance()->Send(message);
}

void RedeemCtrl::RequestCountries() {
  WSNetMgr::Instance()->Send(C2S_gift_country());
}

void RedeemCtrl::OnGiftList(const S2C_gift_list& message) {
  if (!message.data) return;
  Find<GiftCardModel>()->SetGiftList(*message.data);
  if (message.data->gift_list.empty() && message.data->country != GiftCardModel::kElsewhere) {
    RequestGiftList(GiftCardModel::kElsewhere);
  }
  Raise(CtrlMsg::FreshGiftCard);
}

void RedeemCtrl::OnCountries(const S2C_gift_country& message) {
  if (message.data) Raise(UICtrlMsg::UpdateUI_RedeemCountryList, message.data->countries);
}

// --- Orders

void RedeemCtrl::RequestRecords() {
  C2S_info message;
  message.data.fields = {InfoFieldConst::Field_personal, InfoFieldConst::Field_gifts,
                         InfoFieldConst::Field_redeem_cashes};
  WSNetMgr::Instance()->Send(message);
}

void RedeemCtrl::Order(const RedeemOffer& offer, const std::string& email) {
  const std::string value = GetValue(offer);
  Spending::Instance()->Spend(
      {.name = GetText("Name_Order",
                       GetText(offer.isPayment ? "Cash_Payment" : "Cash_Gift_Card", value, offer.provider)),
       .isFinal = true,
       .question = offer.isPayment ? GetText("Payment_Sure", value, offer.provider, email)
                                   : GetText("Gift_Card_Sure", value, offer.provider, email),
       .yes = GetText("Cash_Order", value)},
      {this, [=, this] { Send(offer, email); }});
}

void RedeemCtrl::Send(const RedeemOffer& offer, const std::string& email) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  const std::string& mobile = player.GetPersonal().mobile;
  const OptionalText checkedMobile = mobile.empty() ? OptionalText() : mobile;
  if (offer.isPayment) {
    C2S_redeem_cash message;
    message.data = {.amount = offer.amount,
                    .redeem_email = email,
                    .mobile = checkedMobile,
                    .country = player.GetRedeemCountry(),
                    .paypal_trial = offer.id == PayPalCardModel::kTrialId};
    Outbox::Instance()->Ask(message, this, &RedeemCtrl::OnRedeemCash);
  } else {
    C2S_redeem message;
    message.data = {offer.id, email, checkedMobile, static_cast<int>(offer.price)};
    Outbox::Instance()->Ask(message, this, &RedeemCtrl::OnRedeem);
  }
}

void RedeemCtrl::OnRedeem(const S2C_redeem& reply) {
  Finish(reply.err.empty());
}
void RedeemCtrl::OnRedeemCash(const S2C_redeem_cash& reply) {
  Finish(reply.err.empty());
}

void RedeemCtrl::Finish(bool isTaken) {
  RequestRecords();
  Raise(CtrlMsg::FinishCardRedeem, isTaken);
}

void RedeemCtrl::Exchange() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  C2S_credit2USD message;
  message.data = {static_cast<int>(player.GetExchangeCredit()),
                  static_cast<double>(player.GetExchangeUnits())};
  Spending::Instance()->Spend(
      {.name = GetText("Name_Exchange", message.data.credit),
       .isFinal = true,
       .question = GetText("Exchange_Sure", message.data.credit, GetMoneyText(message.data.USD)),
       .yes = GetText("Exchange")},
      {this, [this, message] {
         Outbox::Instance()->Ask(message, this, &RedeemCtrl::OnExchange, message.data.USD);
       }});
}

void RedeemCtrl::OnExchange(const S2C_credit2USD& reply, double dollars) {
  Raise(CtrlMsg::FinishExchange, reply.err.empty() ? dollars : 0);
}

}  // namespace velomir
