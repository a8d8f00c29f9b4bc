#include "app/game/props/game_rocket_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/config/chance.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

constexpr int kMinute = 60;

// No more than can still be saved up: what is offered is what is paid.
int GetOfferedTime(const BalloonVO& row) {
  const CommonVOStatic& common = CommonVOStatic::Get();
  const int room = common.rocketTimeLimit * kMinute - PreferencesMgr::Instance()->rocketDuration;
  return std::min(row.reward > 0 ? row.reward : common.rocketTime, room);
}

}  // namespace

void GameRocketUI::OnBind() {
  Dialog::OnBind();
  Com().btn_free->onClick.Add({this, &GameRocketUI::OnFreeClick});
}

void GameRocketUI::OnOpen(const Payload& args) {
  seconds_ = args.Or(0);
  Com().offer->amount->SetText(WriteFactor(PlayerGameData::kRocketFactor));
  const std::string time =
      seconds_ % kMinute ? DateTimeMgr::GetTimeLeftText(seconds_) : WriteDuration(seconds_);
  Com().offer->sentence->SetText(GetText("Rocket_Offer", time));
}

void GameRocketUI::OnFreeClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::prop_rocket_ad_btn_click);
  PaidVideos::Instance()->Watch({.scene = QMAdConst::Game_Rocket,
                                 .amount = double(seconds_),
                                 .watched = StatisticConst::prop_rocket_ad_btn_click_success});
}

void GameRocketUICtrl::AddListener() {
  DialogCtrl::AddListener();
  PaidVideos::Instance()->SetReward(QMAdConst::Game_Rocket, {this, &GameRocketUICtrl::PayTime});
}

void GameRocketUICtrl::OpenUI(const Payload& args) {
  if (IsOpen()) return;
  if (const BalloonVO* given = args.Get<BalloonVO>()) offered_ = *given;
  if (!offered_) {
    const BalloonVO* row = DrawRow(BaseVOModel<BalloonVO>::Instance()->GetList());
    if (!row) return;
    offered_ = *row;
  }
  const int seconds = GetOfferedTime(*offered_);
  if (seconds <= 0) return App::ShowTipsUI(GetText("Rocket_Full"));
  DialogCtrl::OpenUI(seconds);
}

void GameRocketUICtrl::PayTime(const RewardOffer& offer) {
  PlayerGameData::Instance()->AddRocketTime(static_cast<int>(offer.amount));
  offered_.reset();
  CloseUI({});
}

}  // namespace velomir
