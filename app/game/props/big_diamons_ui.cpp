#include "app/game/props/big_diamons_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/balances.h"
#include "app/base/events/days.h"
#include "app/config/round_tables.h"
#include "app/config/text.h"
#include "app/game/props/diamond_output.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/common_data_helper.h"
#include "app/session/preferences_mgr.h"
#include "engine/scene/effects.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/media/audio_mgr.h"

namespace velomir {

void BigDiamonsUI::OnBind() {
  OfferDialog::OnBind();
  Com().btn_collect->onClick.Add({this, &BigDiamonsUI::OnCollectClick});
}

void BigDiamonsUI::OnOpen(const Payload&) {
  offer_ = DrawBigDiamonds();
  Com().offer->amount->SetText("+" + WriteNumber(offer_.amount));
  ShowDiamondOutlook(*Com().note);
  PlayDiamondRain();
  AudioMgr::Instance()->PlayDynamicEffect("big");
}

void BigDiamonsUI::PlayDiamondRain() {
  SceneObject* rain = SceneObject::Create("eff_diamondRain");
  ParticleStyle gems = ParticleStyle::Rain(Pictures::Get("icon/gem"), {720, 1600});
  gems.isEndless = false;  // the offer may stay open for long
  rain->Add<ParticleRenderer>(std::move(gems));
  Com().holder->SetNative(rain);
}

void BigDiamonsUI::AddListener() {
  Listen(CtrlMsg::Request_Delayed, &BigDiamonsUI::OnDelay);
}

void BigDiamonsUI::Await(const RewardOffer& paid) {
  if (!Shows(paid)) return;
  Com().btn_collect->SetEnabled(false);
  Com().btn_close->SetEnabled(false);
}

bool BigDiamonsUI::IsAwaiting(const RewardOffer& paid) const {
  return Shows(paid) && !Com().btn_close->IsEnabled();
}

// The player needn't wait here for it.
void BigDiamonsUI::OnDelay() {
  App::ShowTipsUI(GetText("Reward_Waits"));
  if (IsAwaiting(offer_)) Raise(UICtrlMsg::BigDiamonsUI_Close);
}

void BigDiamonsUI::OnCollectClick() {
  PaidVideos::Instance()->Watch(offer_);
}

void BigDiamonsUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::ServerNewDays, &BigDiamonsUICtrl::OnServerNewDays);
  PaidVideos::Instance()->SetReward(QMAdConst::BigGiftBagDia, {this, &BigDiamonsUICtrl::Pay});
}

void BigDiamonsUICtrl::OnServerNewDays() {
  PreferencesMgr::Instance()->dayReceiveBigCoinTime = 0;
}

void BigDiamonsUICtrl::Pay(const RewardOffer& offer) {
  if (Promises::IsToday(offer.time)) ++PreferencesMgr::Instance()->dayReceiveBigCoinTime;
  if (IsOpen()) ui->Await(offer);
  Celebrations::CollectOffered(static_cast<int>(offer.amount), offer.cell,
                               {this, [this, offer] {
                                  if (IsOpen() && ui->IsAwaiting(offer)) CloseUI({});
                                }});
}

}  // namespace velomir
