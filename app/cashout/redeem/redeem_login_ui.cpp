#include "app/cashout/redeem/redeem_login_ui.h"

#include "app/base/events/balances.h"
#include "app/base/events/login.h"
#include "app/cashout/redeem/active_days_tip.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// The order for which the player has signed in, while the game begins anew with their account.
constexpr const char* kOrderKey = "RedeemLoginUI_order";

}  // namespace

void RedeemLoginUI::OnBind() {
  Dialog::OnBind();
  Com().btn_back->onClick.Add({this, &BaseUI::Close});
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
  Com().btn_redeem->onClick.Add({this, &RedeemLoginUI::TryRedeem});
  Com().btn_google->onClick.Add({this, [] { Channel::Current().googleLogin(); }});
  Com().btn_facebook->onClick.Add({this, [] { Channel::Current().facebookLogin(); }});
}

void RedeemLoginUI::AddListener() {
  Listen(CtrlMsg::BindLoginTokenFinish, &RedeemLoginUI::ContinueAfterLogin);
  Listen(CtrlMsg::AccountChanges, &RedeemLoginUI::KeepOrder);
  Listen(CtrlMsg::BindMobileFinish, &RedeemLoginUI::TryRedeem);
  Listen(CtrlMsg::FinishCardRedeem, &RedeemLoginUI::OnRedeemFinished);
  Listen(CtrlMsg::Request_Delayed, &RedeemLoginUI::OnDelay);
}

void RedeemLoginUI::OnOpen(const Payload& offer) {
  form_.Show({Com().head, Com().textp_email, Com().textp_retype, Com().answer, Com().btn_redeem},
             offer.Or(RedeemOffer()));
}

void RedeemLoginUI::Refresh() {
  using Status = RedeemLoginComponent::ShowStatus;
  if (Com().cont_showStatus->GetPage() == Status::taken) return FollowOrder();
  form_.Refresh();
  Com().cont_showStatus->Select(CommonDataHelper::Instance()->IsPlatformLoggedIn() ? Status::typed
                                                                                   : Status::account);
}

void RedeemLoginUI::KeepOrder() {
  PrefsUtil::WriteObject(kOrderKey, form_.GetOffer());
}

void RedeemLoginUI::TryRedeem() {
  const RedeemOffer& offer = form_.GetOffer();
  const std::string email = form_.ReadEmail();
  if (email.empty()) return;
  if (!form_.CanOrder()) {
    if (LacksDays(offer)) QmUIToolCtrl::Instance()->OpenPage(ActiveDaysTip::kPath, {}, offer.activeDays);
    return;
  }
  offer.purse == RedeemOffer::Purse::dollars ? Raise(CtrlMsg::RedeemPayPal, RedeemPayPalRequest{email, offer})
                                             : Raise(CtrlMsg::RedeemGifts, RedeemGiftsRequest{email, offer});
}

// An account may have an address, which is taken if the player has typed none, and needs a phone number.
void RedeemLoginUI::ContinueAfterLogin() {
  form_.SuggestEmail();
  CommonDataHelper::Instance()->HasBoundPhone() ? TryRedeem() : Channel::Current().accountKitTokenCheck("");
}

// A refused order can be mended and sent again.
void RedeemLoginUI::OnRedeemFinished(const std::string& outcome) {
  if (!Outbox::Instance()->IsFor(*this)) return;
  if (!Outbox::Instance()->TakeRefusal().empty()) return form_.ShowRefusal(outcome);
  const RedeemOffer& offer = form_.GetOffer();
  Com().img_card->SetUrl(GetPicture(offer));
  Com().text_cardValue->SetText(GetValue(offer));
  Com().text_name->SetText(
      GetText(offer.isPayment ? "Cash_Payment" : "Cash_Gift_Card", GetValue(offer), offer.provider));
  ShowTrack(*Com().track, {.isPayment = offer.isPayment});
  Com().text_errCode->SetText(outcome);
  Com().cont_showStatus->Select(RedeemLoginComponent::ShowStatus::taken);
  orderedAt_ = Outbox::Instance()->GetAnswered()->time;
}

// Its news say why one is refused, and the wallet beneath.
void RedeemLoginUI::FollowOrder() {
  constexpr int kClocksDiffer = 5;  // seconds
  const auto orders = GetWalletOrders(form_.GetOffer().isPayment ? RedeemKind::paypal : RedeemKind::gift);
  if (orders.empty() || orders[0].time < orderedAt_ - kClocksDiffer || orders[0].IsWaiting()) return;
  if (orders[0].IsRefused()) return Close();
  ShowTrack(*Com().track, orders[0]);
  Com().text_errCode->SetText(GetStatusText(orders[0]));
}

void RedeemLoginUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::AccountFound, &RedeemLoginUICtrl::ContinueOrder);
}

// With what the account has now. Nothing is ordered before the player has seen that.
void RedeemLoginUICtrl::ContinueOrder() {
  const auto offer = PrefsUtil::ReadObject<RedeemOffer>(kOrderKey);
  PrefsUtil::DeleteKey(kOrderKey);
  if (offer) OpenUI(*offer);
}

}  // namespace velomir
