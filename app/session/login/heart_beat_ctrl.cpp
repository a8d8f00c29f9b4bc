#include "app/session/login/heart_beat_ctrl.h"

#include <algorithm>
#include <cmath>

#include "app/base/events/login.h"
#include "app/session/channel_mgr.h"
#include "app/session/login/login_ctrl.h"
#include "app/session/preferences_mgr.h"
#include "app/session/statistic_const.h"
#include "framework/core/date_time_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

constexpr float kSeconds = 6;
constexpr int kMostPatience = 10;

}  // namespace

void HeartBeatCtrl::AddListener() {
  ListenFirst(CtrlMsg::Login_Succeed, &HeartBeatCtrl::StartHeartbeat);
  ListenFirst(CtrlMsg::Login_ReloginSucceed, &HeartBeatCtrl::StartHeartbeat);
}

void HeartBeatCtrl::OnDispose() {
  if (heartbeatTimer_) heartbeatTimer_->Dispose();
}

void HeartBeatCtrl::StartHeartbeat() {
  missed_ = 0;
  patience_ =
      std::max(patience_, static_cast<int>(std::ceil(LoginCtrl::Instance()->GetPatience() / kSeconds)));
  zone_ = DateTimeMgr::GetCurrTimeZone();
  if (heartbeatTimer_) heartbeatTimer_->Dispose();
  heartbeatTimer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kSeconds, {this, &HeartBeatCtrl::OnHeartbeatTick});
}

void HeartBeatCtrl::OnHeartbeatTick() {
  // A new connection mustn't pay for the silence of the last one.
  if (!AppGlobal::Get().IsLoginSucceed) return;
  // After a flight a phone is connected before it knows where it is. Only a login tells the server.
  if (DateTimeMgr::GetCurrTimeZone() != zone_) return WSNetMgr::Instance()->Close();
  if (missed_ > 0) {
    if (++missed_ <= patience_) return;
    missed_ = 0;
    patience_ = std::min(2 * patience_, kMostPatience);
    LogUtil::LogWarning("[HeartBeatCtrl]The server doesn't answer any more");
    return WSNetMgr::Instance()->BreakOff();
  }
  if (!WSNetMgr::Instance()->Send(C2S_heartbeat())) return;
  missed_ = 1;
  PreferencesMgr::Instance()->OnHeartbeatSent();
  ChannelMgr::Instance()->StartEventTimer(StatisticConst::networkavailable_delay);
}

void HeartBeatCtrl::OnHeartbeatReply(const S2C_heartbeat& message) {
  patience_ = std::max(kPatience, missed_ + 1);
  missed_ = 0;
  if (!message.data) return;
  DateTimeMgr::SetServerCurrTimestamp(message.data->time);
  PreferencesMgr::Instance()->OnHeartbeatAnswered();
  ChannelMgr::Instance()->EndEventTimer(StatisticConst::networkavailable_delay, 60000, false);
}

}  // namespace velomir
