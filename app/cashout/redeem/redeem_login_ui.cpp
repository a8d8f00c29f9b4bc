#include "app/cashout/redeem/redeem_login_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/login.h"
#include "app/cashout/email_fields.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/spending.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// The order for which the player is signing in: the game may begin anew with their account.
constexpr const char* kOrderKey = "RedeemLoginUI_order";

void ForgetOrder() {
  PrefsUtil::DeleteKey(kOrderKey);
}

}  // namespace

void RedeemLoginUI::OnBind() {
  Dialog::OnBind();
  for (const auto& way : {Com().btn_back, Com().btn_close}) way->onClick.Add({this, [] { ForgetOrder(); }});
  Com().btn_back->onClick.Add({this, &BaseUI::Close});
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
  Com().btn_redeem->onClick.Add({this, &RedeemLoginUI::TryRedeem});
  Spending::Instance()->AddSpender(*Com().btn_redeem);
  Com().btn_google->onClick.Add({this, [this] { SignIn(&BaseChannel::googleLogin); }});
  Com().btn_facebook->onClick.Add({this, [this] { SignIn(&BaseChannel::facebookLogin); }});
}

void RedeemLoginUI::AddListener() {
  Listen(CtrlMsg::BindLoginTokenFinish, &RedeemLoginUI::ContinueAfterLogin);
  Listen(CtrlMsg::BindMobileFinish, &RedeemLoginUI::TryRedeem);
  Listen(CtrlMsg::FinishCardRedeem, &RedeemLoginUI::OnRedeemFinished);
  Listen(CtrlMsg::Request_Delayed, &RedeemLoginUI::OnDelay);
}

void RedeemLoginUI::OnOpen(const Payload& offer) {
  offer_ = *offer.Get<RedeemOffer>();
  Com().text_value->SetText(GetValue(offer_));
  Com().text_name->SetText(GetName(offer_));
  Com().text_price->SetText(GetTerms(offer_));
  Com().textp_email->SetText(GetText(offer_.isPayment ? "Email_PayPal" : "Email_Gift_Card"));
  Com().btn_redeem->SetText(GetText("Cash_Order", GetValue(offer_)));
  Com().cont_showStatus->Select(CommonDataHelper::Instance()->IsPlatformLoggedIn()
                                    ? RedeemLoginCom::ShowStatus::typed
                                    : RedeemLoginCom::ShowStatus::account);
  promise_.Show(*Com().answer,
                GetText(offer_.isPayment ? "Cash_Time" : "Gift_Card_Time", CommonVOStatic::Get().orderDays));
}

void RedeemLoginUI::SignIn(void (BaseChannel::*signIn)()) {
  PrefsUtil::WriteObject(kOrderKey, offer_);
  (Channel::Current().*signIn)();
}

void RedeemLoginUI::TryRedeem() {
  email_ = ReadEmail(*Com().textp_email, *Com().textp_retype);
  if (email_.empty()) return;
  const std::string obstacle = FindObstacle(offer_);
  if (!obstacle.empty()) return promise_.ShowRefusal(obstacle);
  promise_.Refresh();
  RedeemCtrl::Instance()->Order(offer_, email_);
}

void RedeemLoginUI::TakeAccountsEmail() {
  if (!Com().textp_email->input->GetText().empty()) return;
  for (auto& field : {Com().textp_email, Com().textp_retype})
    field->input->SetText(CommonDataHelper::Instance()->GetPersonal().email);
}

// An account may have an address, which is taken if the player has typed none, and needs a phone number.
void RedeemLoginUI::ContinueAfterLogin() {
  ForgetOrder();
  TakeAccountsEmail();
  CommonDataHelper::Instance()->HasBoundPhone() ? TryRedeem() : Channel::Current().accountKitTokenCheck("");
}

// A refused order can be mended and sent again.
void RedeemLoginUI::OnRedeemFinished(bool isTaken) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  const std::string refusal = Outbox::Instance()->TakeRefusal();
  if (!isTaken) return promise_.ShowRefusal(refusal);
  Com().text_errCode->SetText(
      GetText(offer_.isPayment ? "Payment_Taken" : "Gift_Taken", email_, CommonVOStatic::Get().orderDays));
  Com().cont_showStatus->Select(RedeemLoginCom::ShowStatus::taken);
}

void RedeemLoginUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::AccountFound, &RedeemLoginUICtrl::ContinueOrder);
}

// With what the account has now. Nothing is ordered before the player has seen that.
void RedeemLoginUICtrl::ContinueOrder() {
  const auto offer = PrefsUtil::ReadObject<RedeemOffer>(kOrderKey);
  ForgetOrder();
  if (!offer) return;
  OpenUI(*offer);
  ui->TakeAccountsEmail();
}

}  // namespace velomir
