#include "app/cashout/redeem/gp_card_congratulation_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/balances.h"
#include "app/cashout/redeem/gp_card_exchange_ui.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/statistic_const.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

constexpr float kUsualReward = 2;

}  // namespace

void GPCardCongratulationUI::OnBind() {
  Dialog::OnBind();
  Com().btn_video->onClick.Add({this, &GPCardCongratulationUI::WatchVideo});
}

void GPCardCongratulationUI::OnOpen(const Payload& param) {
  param_ = param.Or(GPCardCongratulationParam());
  const float reward = param_.customReward > 0 ? param_.customReward : kUsualReward;
  Com().offer->amount->SetText(fmt::format("$ {:.2f}", reward));
}

void GPCardCongratulationUI::WatchVideo() {
  PaidVideos::Instance()->Watch(
      {.scene = QMAdConst::GOOGLE_PLAY_CARD,
       .detail = param_.customReward > 0 ? fmt::format("{}", param_.customReward) : "",
       .watched = StatisticConst::googleplayCard_ad_success},
      {this, &GPCardCongratulationUI::OnVideoEnd});
  ChannelMgr::Instance()->SendEvent(StatisticConst::googleplayCard_ad_click);
}

void GPCardCongratulationUI::OnVideoEnd(bool isWatched) {
  if (!isWatched || !IsOpen()) return;
  param_.onRewarded();
  Com().gp_buttons->SetTouch(Touch::None);
  Com().tra_fly->Play({this, &GPCardCongratulationUI::FinishClaim});
}

void GPCardCongratulationUI::FinishClaim() {
  Raise(ModelMsg::Database_UpdateGPCard);
  Close();
}

void GPCardCongratulationUICtrl::AddListener() {
  DialogCtrl::AddListener();
  PaidVideos::Instance()->SetReward(QMAdConst::GOOGLE_PLAY_CARD, {this, &GPCardCongratulationUICtrl::Pay});
}

void GPCardCongratulationUICtrl::OpenUI(const Payload& param) {
  if (IsOpen() || !GPCardExchangeModel::CanAddGooglePlayCard()) return;
  ChannelMgr::Instance()->SendEvent(StatisticConst::googleplayCard_ui_popup_level);
  DialogCtrl::OpenUI(param);
}

void GPCardCongratulationUICtrl::Pay(const std::string& customReward) {
  if (customReward.empty()) return GPCardExchangeModel::AddRewardAndNextCard(kUsualReward);
  GPCardExchangeModel::AddReward(StringExtend::ToFloat(customReward));
}

}  // namespace velomir
