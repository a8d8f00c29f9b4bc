#include "app/rewards/offline/offline_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/doors.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {
namespace {

constexpr float kPlayed = 60;  // seconds that a crash can turn into time away

}  // namespace

void OfflineUI::OnBind() {
  Dialog::OnBind();
  Com().btn_close->onClick.Add({this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
  Com().btn_free->onClick.Add({this, &OfflineUI::OnVideoClick});
}

void OfflineUI::OnOpen(const Payload&) {
  const int seconds = Find<OfflineModel>()->GetSecondsAway();
  Com().frame->amount->SetText(WriteNumber(OfflineModel::GetIncome(seconds)));
  Com().text_youGot->SetText(seconds == OfflineModel::kLongest
                                 ? GetText("Offline_Longest", WriteDuration(OfflineModel::kLongest))
                                 : GetText("Offline_Time", WriteDuration(seconds)));
}

void OfflineUI::OnVideoClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::offline_video_ad_btn_click);
  PaidVideos::Instance()->Watch({.scene = QMAdConst::OFFLINE_GIFT,
                                 .amount = double(Find<OfflineModel>()->GetSecondsAway()),
                                 .watched = StatisticConst::offline_video_ad_btn_click_success});
}

void OfflineUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::OpenOffline, &OfflineUICtrl::OpenUI);
  Doors::Add(CtrlMsg::OpenOffline, {[] { return Find<OfflineModel>()->HasOfflineReward(); }});
  // Before anybody asks for the offer.
  ListenFirst(CtrlMsg::Game_StartBefore, &OfflineUICtrl::OnReturn);
  ListenFirst(MainThreadMsg::App_Focus_True, &OfflineUICtrl::OnReturn);
  Listen(AppMsg::App_Focus_False, &OfflineUICtrl::OnLeave);
  Listen(AppMsg::App_Quit, &OfflineUICtrl::OnLeave);
  PaidVideos::Instance()->SetReward(QMAdConst::OFFLINE_GIFT, {this, &OfflineUICtrl::Pay});
}

void OfflineUICtrl::OnReturn() {
  Find<OfflineModel>()->Return();
  if (!playing_)
    playing_ = TimerUtil::GlobalTimer()->AddLoopTimer(kPlayed, {this, [] { Find<OfflineModel>()->Play(); }});
}

void OfflineUICtrl::OnLeave() {
  if (playing_) playing_->Dispose();
  playing_ = nullptr;
  if (AppGlobal::Get().IsGameStart) Find<OfflineModel>()->Leave();
}

void OfflineUICtrl::OpenUI(const Payload& args) {
  if (Find<OfflineModel>()->HasOfflineReward()) DialogCtrl::OpenUI(args);
}

// The seconds are those that were offered: the video may have run before a new start.
void OfflineUICtrl::Pay(const RewardOffer& offer) {
  const int away = static_cast<int>(offer.amount);
  Celebrations::CollectOffered(OfflineModel::GetIncome(away), OfflineModel::GetRow(away), "fixedIncome",
                               {this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
  Find<OfflineModel>()->TakePaid();
  CloseUI({});
}

}  // namespace velomir
