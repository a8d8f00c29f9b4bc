#include "app/ads/purchases/subscribe_ui.h"

#include <algorithm>

#include "app/ads/purchases/store_offer.h"
#include "app/base/events/dialogs.h"
#include "app/base/events/start.h"
#include "app/base/settings.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr float kPatience = 5;  // seconds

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
  constexpr int kBoughtByOther = 2;
  return status == kBoughtByOther ? "Subscription_Of_Other" : "Purchase_Not_Confirmed";
}

}  // namespace

void SubscribeUI::OnBind() {
  Dialog::OnBind();
  Com().btn_subscribe->onClick.Add({this, &SubscribeUI::OnSubscribeClick});
  Com().btn_terms->onClick.Add({this, &SubscribeUI::OnTermsClick});
  Com().btn_privacy->onClick.Add({this, &SubscribeUI::OnPrivacyClick});
}

void SubscribeUI::OnOpen(const Payload& args) {
  const StoreOffer offer = *args.Get<StoreOffer>();
  const std::string period = offer.GetPeriod();
  Com().offer->amount->SetText(offer.price);
  Com().offer->sentence->SetText(GetText("Subscription_Price", period));
  Com().text_offer->SetText(GetText("Subscription_Renews", period));
}

void SubscribeUI::Refresh() {
  Com().text_outlook->SetText(CommonDataHelper::Instance()->GetDiamondOutlook());
}

void SubscribeUI::OnClose() {
  Raise(CtrlMsg::NextGameStartProcess);
}

void SubscribeUI::OnSubscribeClick() {
  // Another phone may have bought it meanwhile.
  if (CommonDataHelper::Instance()->IsVipActive()) {
    Close();
    return Raise(UICtrlMsg_Logic::SubscribeSuccessUI_Open);
  }
  // Or the server has yet to hear that this one has.
  if (!Outbox::Instance()->GetWaiting<C2S_verify_token>().empty()) return Outbox::Instance()->TellLate();
  Find<SubscribeUICtrl>()->Buy();
}

void SubscribeUI::OnTermsClick() {
  Channel::Current().openWebPage(TermsPage());
}

void SubscribeUI::OnPrivacyClick() {
  Channel::Current().openWebPage(Settings::Read().privacyPage);
}

void SubscribeUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg_Logic::SubscribeUI_Open,
             {[] { return CommonDataHelper::Instance()->IsVipActive() || StoreOffer::Read(); }});
  Listen(CtrlMsg::OpenSubscribe, &SubscribeUICtrl::OpenUI);
  Doors::Add(CtrlMsg::OpenSubscribe,
             {[] { return !CommonDataHelper::Instance()->IsVipActive() && StoreOffer::Read(); }});
  Listen(CtrlMsg::Game_Start, &SubscribeUICtrl::AskForPurchases);
  Listen(MainThreadMsg::App_Pause_False, &SubscribeUICtrl::AskForPurchases);
  Listen(ChannelRawMsg::OnHandlePurchase, &SubscribeUICtrl::OnPurchaseRecord);
}

// Nobody is asked to buy what has no price, or what they have.
void SubscribeUICtrl::OpenUI(const Payload&) {
  if (CommonDataHelper::Instance()->IsVipActive()) return Raise(UICtrlMsg_Logic::SubscribeSuccessUI_Open);
  if (const auto offer = StoreOffer::Read()) return DialogCtrl::OpenUI(*offer);
  App::ShowTipsUI(GetText("Store_Silent"));
}

void SubscribeUICtrl::AskForPurchases() {
  if (AppGlobal::Get().IsGameStart) Channel::Current().queryPurchaseHistory();
}

void SubscribeUICtrl::Buy() {
  isBuying_ = true;
  Wait("Store_Late");
  Channel::Current().clickSubscribeBtn(kSubscription);
}

void SubscribeUICtrl::Wait(const char* textWhenLate) {
  textWhenLate_ = textWhenLate;
  App::DisplayWaitTimeUI(kPatience, {this, &SubscribeUICtrl::OnLate});
}

void SubscribeUICtrl::OnLate() {
  App::ShowTipsUI(GetText(textWhenLate_));
}

void SubscribeUICtrl::EndWait(const char* textWhenLate) {
  App::HideWaitUI({this, &SubscribeUICtrl::OnLate});
  Raise(UICtrlMsg::C_CloseTipsUI, GetText(textWhenLate));
}

// An empty record says that nothing was bought.
void SubscribeUICtrl::OnPurchaseRecord(const std::string& json) {
  LogUtil::Log("android :{} bytes", json.size());
  EndWait("Store_Late");
  PurchaseRecord record;
  if (!SerializeUtil::ToObject(json, record)) LogUtil::LogError("purchase is null : click subscribe");
  if (record.orderId.empty() && record.purchaseToken.empty()) {
    isBuying_ = false;
    if (IsOpen()) App::ShowTipsUI(GetText("Nothing_Bought"));
    return;
  }
  C2S_verify_token message;
  message.data = {record.orderId, Channel::Current().pg(), record.productId, record.purchaseToken};
  if (!IsOnItsWay(message)) Outbox::Instance()->Send(message);
  if (IsOpen()) Wait("Reward_Waits");
}

void SubscribeUICtrl::OnVerifyToken(const S2C_verify_token& reply) {
  EndWait("Reward_Waits");
  const bool isAwaited = std::exchange(isBuying_, false) || IsOpen();
  if (!reply.err.empty() || !isAwaited || !reply.data) return;
  if (reply.data->status != 0) return App::ShowTipsUI(GetText(TextOfRefusal(reply.data->status)));
  if (!IsOpen()) return App::ShowTipsUI(GetText("Subscribed"));
  CloseUI({});
  Raise(UICtrlMsg_Logic::SubscribeSuccessUI_Open);
}

}  // namespace velomir
