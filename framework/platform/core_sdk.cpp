#include "framework/platform/core_sdk.h"

#include "engine/base/log.h"
#include "engine/host/host.h"
#include "framework/platform/consent.h"

namespace velomir {
namespace {

void Tell(const char* event, const Host::Values& arguments) {
  if (Consent::IsGiven() && !Host::Current().Call(event, arguments)) Log::Info("[BaseCoreSDK]{}", event);
}

}  // namespace

void CoreSDK::onLoginSuccess(Text uid, Text url) {
  Tell("onLoginSuccess", {uid, url});
}
void CoreSDK::logAd(Text sdk, Text type, Text id, Text name, Text eventname, double revenue) {
  Tell("logAd", {sdk, type, id, name, eventname, revenue});
}
void CoreSDK::logUserEvent(Text e, int times) {
  Tell("logUserEvent", {e, times});
}
void CoreSDK::logUserStatus(Text name, Text value) {
  Tell("logUserStatus", {name, value});
}

}  // namespace velomir
