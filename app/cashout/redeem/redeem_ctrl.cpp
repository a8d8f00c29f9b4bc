#include "app/cashout/redeem/redeem_ctrl.h"

#include "app/base/events/redeem.h"
#include "app/base/events/start.h"
#include "app/cashout/order_form.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/protocol/info.h"
#include "app/session/common_data_helper.h"
#include "framework/core/module_mgr.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

constexpr int kInfoPollCount = 5;
constexpr float kInfoPollPause = 2;  // seconds

OptionalText GetMobile() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  return player.HasBoundPhone() ? player.GetPersonal().mobile : OptionalText();
}

}  // namespace

Ref<RedeemCtrl> RedeemCtrl::Instance() {
  return Find<RedeemCtrl>();
}

void RedeemCtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &RedeemCtrl::OnGameStart);
  Listen(CtrlMsg::InitRedeemInfo, &RedeemCtrl::OnInitRedeemInfo);
  Listen(CtrlMsg::RequsetRedeemRecord, &RedeemCtrl::OnRequestRedeemRecord);
  Listen(CtrlMsg::RedeemGifts, &RedeemCtrl::OnRedeemGifts);
  Listen(CtrlMsg::RedeemPayPal, &RedeemCtrl::OnRedeemPayPal);
  Listen(CtrlMsg::RedeemCash, &RedeemCtrl::OnRedeemCash);
}

void RedeemCtrl::AddServerListener() {
  ListenMessage(&RedeemCtrl::On_S2C_gift_list);
  ListenMessage(&RedeemCtrl::On_S2C_gift_country);
}

// --- What is offered

// So that the page is complete when it opens.
void RedeemCtrl::OnGameStart() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  if (player.IsCashShown()) RequestGiftList(player.GetRedeemCountry());
}

void RedeemCtrl::OnInitRedeemInfo() {
  OnRequestRedeemRecord({});
  RequestGiftList(CommonDataHelper::Instance()->GetRedeemCountry());
}

void RedeemCtrl::RequestGiftList(const std::string& country) {
  C2S_gift_list message;
  message.data.country = country;
  WSNetMgr::Instance()->Send(message);
}

void RedeemCtrl::RequestCountries() {
  WSNetMgr::Instance()->Send(C2S_gift_country());
}

void RedeemCtrl::On_S2C_gift_list(const S2C_gift_list& message) {
  if (!message.data) return;
  Find<GiftCardModel>()->SetGiftList(*message.data);
  if (message.data->gift_list.empty() && message.data->country != GiftCardModel::kElsewhere) {
    RequestGiftList(GiftCardModel::kElsewhere);
  }
  Raise(CtrlMsg::FreshGiftCard, message.data->gift_list);
}

void RedeemCtrl::On_S2C_gift_country(const S2C_gift_country& message) {
  if (message.data) Raise(UICtrlMsg::UpdateUI_RedeemCountryList, message.data->countries);
}

// --- Orders

// How the orders of one kind stand, or all, and the active days that are left for new ones.
void RedeemCtrl::OnRequestRedeemRecord(const Payload& field) {
  C2S_info message;
  message.data.fields = {InfoFieldConst::Field_personal};
  for (const char* kind : {InfoFieldConst::Field_gifts, InfoFieldConst::Field_redeem_cashes}) {
    if (field.Or(std::string(kind)) == kind) message.data.fields.push_back(kind);
  }
  WSNetMgr::Instance()->Send(message);
}

// Again and again for a while: a new order may take some seconds until it is listed.
void RedeemCtrl::RequestInfoField(const std::string& field, int count) {
  if (infoPollTimer_) infoPollTimer_->Dispose();
  infoPollTimer_ = TimerUtil::GlobalTimer()->AddRepeatTimer(
      kInfoPollPause, count, {this, [this, field] { OnRequestRedeemRecord(field); }});
}

void RedeemCtrl::OnRedeemGifts(const RedeemGiftsRequest& request) {
  C2S_redeem message;
  message.data = {request.gift.id, request.email, GetMobile()};
  PlaceOrder(request.gift, message, this, &RedeemCtrl::On_S2C_redeem, request.email);
}

void RedeemCtrl::OnRedeemPayPal(const RedeemPayPalRequest& request) {
  C2S_redeem_cash message;
  message.data = {.amount = request.row.amount,
                  .redeem_email = request.email,
                  .mobile = GetMobile(),
                  .country = CommonDataHelper::Instance()->GetRedeemCountry(),
                  .paypal_trial = request.row.id == PayPalCardModel::kTrialId};
  PlaceOrder(request.row, message, this, &RedeemCtrl::On_S2C_redeem_cash, request.email);
}

void RedeemCtrl::On_S2C_redeem(const S2C_redeem& reply, std::string email) {
  Finish(reply, "Gift_Taken", email, InfoFieldConst::Field_gifts);
}
void RedeemCtrl::On_S2C_redeem_cash(const S2C_redeem_cash& reply, std::string email) {
  Finish(reply, "Payment_Taken", email, InfoFieldConst::Field_redeem_cashes);
}

void RedeemCtrl::Finish(const BaseS2CJsonProto& reply, const char* taken, const std::string& email,
                        const char* field) {
  OnRequestRedeemRecord(std::string(field));
  RequestInfoField(field, kInfoPollCount);
  Raise(CtrlMsg::FinishCardRedeem,
        reply.err.empty() ? GetText(taken, email, CommonVOStatic::Get().orderDays) : reply.err);
  OfferNewTerms(reply);
}

// As many diamonds as one exchange takes. FinishExchange tells how many dollars they have brought, 0 if the
// server has refused.
void RedeemCtrl::OnRedeemCash() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  C2S_credit2USD message;
  message.data = {static_cast<int>(player.GetExchangeCredit()),
                  static_cast<double>(player.GetExchangeUnits())};
  Spending::Instance()->Spend(
      {.name = GetText("Name_Exchange", message.data.credit),
       .isFinal = true,
       .question = GetText("Exchange_Question", message.data.credit, GetMoneyText(message.data.USD),
                           GetMoneyText(CreditService::Instance()->GetUSD() + message.data.USD),
                           player.GetExchangeDays(), player.GetPersonal().free_active_days),
       .yes = GetText("Exchange")},
      message, this, &RedeemCtrl::On_S2C_credit2USD, message.data.USD);
}

void RedeemCtrl::On_S2C_credit2USD(const S2C_credit2USD& reply, double dollars) {
  Raise(CtrlMsg::FinishExchange, reply.err.empty() ? dollars : 0);
}

}  // namespace velomir
