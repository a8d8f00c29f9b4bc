#include "app/cashout/redeem/gp_card_congratulation_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/balances.h"
#include "app/cashout/redeem/gp_card_exchange_ui.h"
#include "app/config/text.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/statistic_const.h"
#include "engine/base/log.h"

namespace velomir {

void GPCardCongratulationUI::OnBind() {
  Dialog::OnBind();
  Com().btn_video->onClick.Add({this, &GPCardCongratulationUI::OnClickWatchVideo});
}

void GPCardCongratulationUI::OnOpen(const Payload& param) {
  param_ = param.Or(GPCardCongratulationParam());
  Com().offer->amount->SetText(WriteMoney(GetRewardAmount()));
  Com().text_terms->SetText(GetText("Google_Play_Days", GPCardExchangeModel::MakeOffer().activeDays));
}

double GPCardCongratulationUI::GetRewardAmount() const {
  return param_.useCustomReward ? param_.customReward : GPCardExchangeModel::kDollarsOfCard;
}

void GPCardCongratulationUI::OnClickWatchVideo() {
  PaidVideos::Instance()->Watch({.scene = QMAdConst::GOOGLE_PLAY_CARD,
                                 .amount = param_.useCustomReward ? param_.customReward : 0.,
                                 .watched = StatisticConst::googleplayCard_ad_success},
                                {this, &GPCardCongratulationUI::OnWatchVideoResult});
  ChannelMgr::Instance()->SendEvent(StatisticConst::googleplayCard_ad_click);
  param_.onAdClick();
}

void GPCardCongratulationUI::OnWatchVideoResult(bool isWatched) {
  if (!isWatched) return;
  param_.onRewarded();
  if (!IsOpen()) return;
  Com().gp_buttons->SetTouch(Touch::None);
  Com().tra_fly->Play({this, &GPCardCongratulationUI::FinishClaim});
}

void GPCardCongratulationUI::FinishClaim() {
  Raise(ModelMsg::Database_UpdateGPCard);
  Close();
}

void GPCardCongratulationUICtrl::AddListener() {
  DialogCtrl::AddListener();
  PaidVideos::Instance()->SetReward(QMAdConst::GOOGLE_PLAY_CARD,
                                    {this, [](const RewardOffer& offer) {
                                       offer.amount > 0 ? GPCardExchangeModel::AddReward(offer.amount)
                                                        : GPCardExchangeModel::AddRewardAndNextCard();
                                     }});
}

void GPCardCongratulationUICtrl::OpenUI(const Payload& param) {
  if (IsOpen()) return LogUtil::Log("[GPCardCongratulationUICtrl] OpenUI()  ui != null return ");
  if (!GPCardExchangeModel::CanAddGooglePlayCard()) {
    return LogUtil::Log("[GPCardCongratulationUICtrl] OpenUI()  CanAddGooglePlayCard = false ");
  }
  ChannelMgr::Instance()->SendEvent(StatisticConst::googleplayCard_ui_popup_level);
  DialogCtrl::OpenUI(param);
}

}  // namespace velomir
