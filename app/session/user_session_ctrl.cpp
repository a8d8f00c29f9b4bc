#include "app/session/user_session_ctrl.h"

#include "app/base/events/start.h"
#include "app/protocol/profile.h"
#include "framework/core/module_mgr.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/consent.h"
#include "framework/platform/core_sdk.h"

namespace velomir {
namespace {

constexpr const char* kEventsKey = "UserSessionCtrl_events";
constexpr const char* kStatusKey = "UserSessionCtrl_status";
constexpr float kSeconds = 2;

// What an earlier session could not send.
template<class Map>
Map TakeKept(const char* key) {
  Map kept = PrefsUtil::ReadObject<Map>(key).value_or(Map());
  PrefsUtil::DeleteKey(key);
  return kept;
}

}  // namespace

Ref<UserSessionCtrl> UserSessionCtrl::Instance() {
  return Find<UserSessionCtrl>();
}

void UserSessionCtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &UserSessionCtrl::StartSession);
}

void UserSessionCtrl::LogUserEvent(const std::string& name) {
  LogUtil::Log("[UserSessionCtrl] msg:{}", name);
  if (!Consent::IsGiven()) return;
  if (forwardToCoreSdk) return CoreSDK::logUserEvent(name, 1);
  ++pendingEvents_[name];
}

void UserSessionCtrl::LogUserStatus(const std::string& name, int value) {
  LogUtil::Log("[UserSessionCtrl] msg:{},value:{}", name, value);
  if (!Consent::IsGiven()) return;
  if (forwardToCoreSdk) return CoreSDK::logUserStatus(name, std::to_string(value));
  pendingStatus_[name] = std::to_string(value);
}

void UserSessionCtrl::StartSession() {
  for (const auto& [name, times] : TakeKept<decltype(pendingEvents_)>(kEventsKey))
    pendingEvents_[name] += times;
  pendingStatus_.merge(TakeKept<decltype(pendingStatus_)>(kStatusKey));
  Flush();
  if (!timer_) timer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kSeconds, {this, &UserSessionCtrl::Flush});
}

void UserSessionCtrl::Flush() {
  if (!Consent::IsGiven()) {  // any more
    pendingStatus_.clear();
    pendingEvents_.clear();
  }
  FlushStatus();
  FlushEvents();
}

bool UserSessionCtrl::FlushStatus() {
  if (pendingStatus_.empty()) return true;
  C2S_user_status message;
  for (const auto& [name, value] : pendingStatus_) message.data.status.push_back({name, value});
  if (!WSNetMgr::Instance()->Send(message)) return false;
  pendingStatus_.clear();
  return true;
}

bool UserSessionCtrl::FlushEvents() {
  if (pendingEvents_.empty()) return true;
  C2S_user_event message;
  for (const auto& [name, times] : pendingEvents_) message.data.events.push_back({name, times});
  if (!WSNetMgr::Instance()->Send(message)) return false;
  pendingEvents_.clear();
  return true;
}

void UserSessionCtrl::OnDispose() {
  if (timer_) timer_->Dispose();
  if (!FlushStatus()) PrefsUtil::WriteObject(kStatusKey, pendingStatus_);
  if (!FlushEvents()) PrefsUtil::WriteObject(kEventsKey, pendingEvents_);
}

}  // namespace velomir
