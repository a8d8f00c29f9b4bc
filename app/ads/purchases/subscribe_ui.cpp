#include "app/ads/purchases/subscribe_ui.h"

#include <algorithm>

#include "app/base/events/dialogs.h"
#include "app/base/events/start.h"
#include "app/base/settings.h"
#include "app/config/text.h"
#include "app/session/outbox.h"
#include "framework/core/app.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr const char* kSubscription = "vip";

// What the store says about one purchase.
struct PurchaseRecord {
  std::string orderId;
  std::string productId;
  std::string purchaseToken;
  FIELDS(PurchaseRecord, orderId, productId, purchaseToken)
};

// They lie beside the privacy notice.
std::string TermsPage() {
  const std::string privacy = Settings::Read().privacyPage;
  return privacy.substr(0, privacy.rfind('/')) + "/tos";
}

bool IsOnItsWay(const C2S_verify_token& message) {
  const AnyJson data{message.DataToJson()};
  return std::ranges::any_of(Outbox::Instance()->GetWaiting(message.type),
                             [&](const Outbox::Request* request) { return request->data == data; });
}

const char* TextOfRefusal(int status) {
  constexpr int boughtByOther = 2;
  return status == boughtByOther ? "Subscription_Of_Other" : "Purchase_Not_Confirmed";
}

}  // namespace

void SubscribeUI::OnBind() {
  Dialog::OnBind();
  Com().btn_subscribe->onClick.Add({this, &SubscribeUI::OnSubscribeClick});
  Com().btn_terms->onClick.Add({this, &SubscribeUI::OnTermsClick});
  Com().btn_privacy->onClick.Add({this, &SubscribeUI::OnPrivacyClick});
}

void SubscribeUI::OnClose() {
  Raise(CtrlMsg::NextGameStartProcess);
}

void SubscribeUI::OnSubscribeClick() {
  Raise(UICtrlMsg::GameLoadingUI_Open);
  Channel::Current().clickSubscribeBtn(kSubscription);
}

void SubscribeUI::OnTermsClick() {
  Channel::Current().openWebPage(TermsPage());
}

void SubscribeUI::OnPrivacyClick() {
  Channel::Current().openWebPage(Settings::Read().privacyPage);
}

void SubscribeUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::OpenSubscribe, &SubscribeUICtrl::OpenUI);
  Listen(CtrlMsg::Game_Start, &SubscribeUICtrl::OnGameStart);
  Listen(ChannelRawMsg::OnHandlePurchase, &SubscribeUICtrl::OnPurchaseRecord);
}

void SubscribeUICtrl::OnGameStart() {
  Channel::Current().queryPurchaseHistory();
}

// Without an order nothing was bought.
void SubscribeUICtrl::OnPurchaseRecord(const std::string& json) {
  PurchaseRecord record;
  if (!FromJsonText(json, record) || record.orderId.empty()) {
    Raise(UICtrlMsg::GameLoadingUI_Close);
    if (IsOpen()) App::ShowTipsUI(GetText("Nothing_Bought"));
    return;
  }
  C2S_verify_token message;
  message.data = {record.orderId, Channel::Current().pg(), record.productId, record.purchaseToken};
  if (!IsOnItsWay(message)) Outbox::Instance()->Send(message);
}

void SubscribeUICtrl::OnVerifyToken(const S2C_verify_token& reply) {
  Raise(UICtrlMsg::GameLoadingUI_Close);
  if (!reply.err.empty() || !IsOpen() || !reply.data) return;
  if (reply.data->status != 0) return App::ShowTipsUI(GetText(TextOfRefusal(reply.data->status)));
  CloseUI({});
  Raise(UICtrlMsg_Logic::SubscribeSuccessUI_Open);
}

}  // namespace velomir
