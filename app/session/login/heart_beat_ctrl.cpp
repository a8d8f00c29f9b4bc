#include "app/session/login/heart_beat_ctrl.h"

#include "app/base/events/login.h"
#include "app/session/channel_mgr.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "framework/core/date_time_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/patience.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

constexpr float kSeconds = 6;

}  // namespace

void HeartBeatCtrl::AddListener() {
  ListenFirst(CtrlMsg::Login_Succeed, &HeartBeatCtrl::StartHeartbeat);
  ListenFirst(CtrlMsg::Login_ReloginSucceed, &HeartBeatCtrl::StartHeartbeat);
}

void HeartBeatCtrl::OnDispose() {
  if (heartbeatTimer_) heartbeatTimer_->Dispose();
}

void HeartBeatCtrl::StartHeartbeat() {
  askedAt_ = 0;
  zone_ = DateTimeMgr::GetCurrTimeZone();
  if (heartbeatTimer_) heartbeatTimer_->Dispose();
  heartbeatTimer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kSeconds, {this, &HeartBeatCtrl::OnHeartbeatTick});
}

void HeartBeatCtrl::OnHeartbeatTick() {
  if (!AppGlobal::Get().IsLoginSucceed) return;
  // After a flight a phone is connected before it knows where it is. Only a login tells the server.
  if (DateTimeMgr::GetCurrTimeZone() != zone_) return WSNetMgr::Instance()->Close();
  if (askedAt_ > 0 || !WSNetMgr::Instance()->Send(C2S_heartbeat())) return;
  askedAt_ = Time::Get().now;
  TimerUtil::GlobalSimpleTimer()->AddTimer(Patience::Get(), {this, &HeartBeatCtrl::OnNoAnswer});
  PreferencesMgr::Instance()->OnHeartbeatSent();
  ChannelMgr::Instance()->StartEventTimer(StatisticConst::networkavailable_delay);
}

void HeartBeatCtrl::OnHeartbeatReply(const S2C_heartbeat& message) {
  if (askedAt_ > 0) Patience::NoteAnswer(Time::Get().now - askedAt_);
  askedAt_ = 0;
  if (!message.data) return;
  // An answer may have waited here while the game lay in the background.
  if (message.data->time > DateTimeMgr::GetServerCurrTimestamp()) {
    DateTimeMgr::SetServerCurrTimestamp(message.data->time);
  }
  PreferencesMgr::Instance()->OnHeartbeatAnswered();
  ChannelMgr::Instance()->EndEventTimer(StatisticConst::networkavailable_delay, 60000, false);
}

void HeartBeatCtrl::OnNoAnswer() {
  // A new connection mustn't pay for the silence of the last one.
  if (askedAt_ == 0 || !AppGlobal::Get().IsLoginSucceed) return;
  LogUtil::LogWarning("[HeartBeatCtrl]The server doesn't answer any more");
  WSNetMgr::Instance()->BreakOff();
}

}  // namespace velomir
