#include "app/cashout/cash/pp_card_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cash/cash_balance.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/statistic_const.h"
#include "app/session/statistic_ctrl.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/media/audio_mgr.h"

namespace velomir {

namespace {

using Price = PPCardCom::Price;

}  // namespace

void PPCardUI::OnBind() {
  Com().btn_close->onClick.Add({this, &PPCardUI::OnCloseClicked});
  Com().btn_collect->onClick.Add({this, &PPCardUI::Collect});
  Com().btn_video->onClick.Add({this, &PPCardUI::WatchVideo});
}

void PPCardUI::AddListener() {
  Listen(CtrlMsg::Request_Delayed, &PPCardUI::OnDelay);
}

void PPCardUI::OnOpen(const Payload& offer) {
  offer_ = *offer.Get<RewardOffer>();
  Com().offer->amount->SetText("+" + WriteMoney(offer_.amount));
  Com().cont_price->Select(offer_.isFree ? Price::free : Price::video);
  if (offer_.scene == QMAdConst::BigGiftBagPP) {
    Com().tra_rain->Play();
    AudioMgr::Instance()->PlayDynamicEffect("big");
  }
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_impression);
  ChannelMgr::Instance()->SendEventParam(StatisticConst::pp_card_reward_dialog,
                                         GpCardCtrl::GetSource(offer_));
}

void PPCardUI::Refresh() {
  if (Com().cont_price->GetPage() != Price::taken) RefreshProgress();
}

void PPCardUI::RefreshProgress(float time) {
  ShowCashBalance(*Com().balance, time);
  Com().text_tip->SetText(PPCardCtrl::GetOutlook().text);
}

void PPCardUI::OnCloseClicked() {
  if (Com().cont_price->GetPage() == Price::taken) return Raise(UICtrlMsg_Logic::PPCardUI_Close);
  Promises::Drop(offer_);
  if (offer_.scene != QMAdConst::BigGiftBagPP) GpCardCtrl::StartPause();
  Raise(UICtrlMsg_Logic::PPCardUI_Close);
  ChannelMgr::Instance()->OnRewardTurnedDown();
}

void PPCardUI::Collect() {
  if (Com().cont_price->GetPage() != Price::free) return;
  LogUtil::Log("[GiftCardRewardPrefab] free reward");
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_click);
  PaidVideos::Instance()->Collect(offer_);
}

void PPCardUI::WatchVideo() {
  StatisticCtrl::LogPayPalEvent(StatisticConst::PayPal_click);
  PaidVideos::Instance()->Watch(offer_);
}

void PPCardUI::Await() {
  Com().cont_price->Select(Price::claimed);
}

bool PPCardUI::IsAwaiting() const {
  return IsOpen() && Com().cont_price->GetPage() == Price::claimed;
}

void PPCardUI::ShowOutcome(bool isBooked) {
  isBooked ? DisplayCollected() : Raise(UICtrlMsg_Logic::PPCardUI_Close);
}

// The player needn't wait here for it.
void PPCardUI::OnDelay() {
  App::ShowTipsUI(GetText("Reward_Waits"));
  if (IsAwaiting()) Raise(UICtrlMsg_Logic::PPCardUI_Close);
}

void PPCardUI::DisplayCollected() {
  Com().cont_price->Select(Price::taken);
  RefreshProgress(1);
  Celebrations::Fly(RewardAniType::cash, offer_.amount, false, {this, &PPCardUI::CloseAfterReward});
}

// It may have been closed, and show another offer now.
void PPCardUI::CloseAfterReward() {
  if (IsOpen() && Com().cont_price->GetPage() == Price::taken) Raise(UICtrlMsg_Logic::PPCardUI_Close);
}

void PPCardUICtrl::AddListener() {
  Listen(UICtrlMsg_Logic::PPCardUI_Open, &PPCardUICtrl::OpenUI);
  Listen(UICtrlMsg_Logic::PPCardUI_Close, &PPCardUICtrl::CloseUI);
  Listen(UICtrlMsg_Logic::PPcardBigUI_Open, &PPCardUICtrl::OpenBig);
  Listen(UICtrlMsg_Logic::PPcardBigUI_Close, &PPCardUICtrl::CloseUI);
  for (const char* scene : {QMAdConst::PP_CARD_EVENT, QMAdConst::BigGiftBagPP}) {
    PaidVideos::Instance()->SetReward(scene, {this, &PPCardUICtrl::ClaimPpReward});
  }
}

void PPCardUICtrl::OpenUI(const Payload& args) {
  if (args.Is<RewardOffer>()) {
    const bool isShown = IsOpen() && ui->Shows(*args.Get<RewardOffer>());
    return isShown ? void() : QueuedScreenCtrl::OpenUI(args);
  }
  const double amount = args.Or(0.f);
  if (IsOpen() && amount == 0) return;
  QueuedScreenCtrl::OpenUI(
      Promises::Make({.isCash = amount > 0, .amount = amount, .source = RoundOffer::cash}));
}

void PPCardUICtrl::OpenBig() {
  if (!IsOpen())
    QueuedScreenCtrl::OpenUI(Promises::Make({.scene = QMAdConst::BigGiftBagPP, .source = RoundOffer::cash}));
}

// It may have been paid meanwhile.
Payload PPCardUICtrl::Settle(const Payload& args) {
  RewardOffer* offer = Promises::Find(args.Get<RewardOffer>()->name);
  if (!offer) return {};
  if (GpCardCtrl::Draw(*offer)) return *offer;
  if (!offer->isCash) Promises::Drop(*offer);
  return {};
}

void PPCardUICtrl::ClaimPpReward(const RewardOffer& offer) {
  if (IsOpen() && ui->Shows(offer)) ui->Await();
  GpCardCtrl::FetchReward(offer, {this, [this, offer](bool isBooked) { OnAnswer(offer, isBooked); }});
}

// The screen that offered it tells and celebrates, if it is still there; a tip would only cover what follows.
void PPCardUICtrl::OnAnswer(const RewardOffer& offer, bool isBooked) {
  if (isBooked) {
    ChannelMgr::Instance()->SendEventParam(StatisticConst::pp_card_reward_success,
                                           GpCardCtrl::GetSource(offer));
  }
  if (isBooked && !offer.isFree) ChannelMgr::Instance()->UseIndexRewardPlacement();
  if (IsOpen() && ui->Shows(offer) && ui->IsAwaiting()) return ui->ShowOutcome(isBooked);
  if (isBooked) App::ShowTipsUI(GetText("Cash_Got", WriteMoney(offer.amount)));
}

}  // namespace velomir
