#include "app/rewards/offline/offline_ui.h"

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/statistic_const.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr float kPlayed = 60;  // seconds that a crash can turn into time away

}  // namespace

void OfflineUI::OnBind() {
  Dialog::OnBind();
  Com().btn_close->onClick.Add({this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
  Com().btn_free->onClick.Add({this, &OfflineUI::OnVideoClick});
}

void OfflineUI::Refresh() {
  if (!OfflineModel::GetOffer()) return;
  const RewardOffer& offer = *OfflineModel::GetOffer();
  const int seconds = offer.row;
  Com().frame->amount->SetText(WriteNumber(offer.amount));
  ShowDiamondOutlook(*Com().frame->sentence);
  Com().text_youGot->SetText(seconds == OfflineModel::kLongest
                                 ? GetText("Offline_Longest", WriteDuration(OfflineModel::kLongest))
                                 : GetText("Offline_Time", WriteDuration(seconds)));
}

void OfflineUI::OnVideoClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::offline_video_ad_btn_click);
  if (const RewardOffer* offer = OfflineModel::GetOffer()) PaidVideos::Instance()->Watch(*offer);
}

void OfflineUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(CtrlMsg::OpenOffline, &OfflineUICtrl::OpenUI);
  // A new day's greetings don't repeat it.
  Doors::Add(CtrlMsg::OpenOffline, {[] {
               const OfflineModel& model = *Find<OfflineModel>();
               return model.HasOfflineReward() && !model.isTold;
             }});
  // Before anybody asks for the offer.
  ListenFirst(CtrlMsg::Game_StartBefore, &OfflineUICtrl::OnReturn);
  ListenFirst(MainThreadMsg::App_Focus_True, &OfflineUICtrl::OnFocus);
  Listen(AppMsg::App_Focus_False, &OfflineUICtrl::OnLeave);
  Listen(AppMsg::App_Quit, &OfflineUICtrl::OnLeave);
  PaidVideos::Instance()->SetReward(QMAdConst::offline, {this, &OfflineUICtrl::Pay});
}

// Before the game has started nobody knows since when the player was away.
void OfflineUICtrl::OnFocus() {
  if (AppGlobal::Get().IsGameStart) OnReturn();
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
  if (!Find<OfflineModel>()->HasOfflineReward()) return;
  if (UIMgr::Instance()->IsCovered(UILayerType::Top)) return OpenLater();
  Find<OfflineModel>()->isTold = true;
  DialogCtrl::OpenUI(args);
}

void OfflineUICtrl::OpenLater() {
  TimerUtil::GlobalSimpleTimer()->AddTimer(0.5f, {this, &OfflineUICtrl::OpenLate});
}

// Unless it was seen meanwhile. Other greetings may have come first.
void OfflineUICtrl::OpenLate() {
  if (!Doors::IsOpen(CtrlMsg::OpenOffline)) return;
  !IsOpen() && UIMgr::Instance()->GetFrontDialog() ? OpenLater() : OpenUI({});
}

void OfflineUICtrl::Pay(const RewardOffer& offer) {
  Celebrations::CollectOffered(static_cast<int>(offer.amount), offer.cell,
                               {this, [] { Raise(CtrlMsg::NextGameStartProcess); }});
  CloseUI({});
}

}  // namespace velomir
