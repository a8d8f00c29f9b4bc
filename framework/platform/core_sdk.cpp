/*
 * Sends login, advertising and user events to the host by name, each with a log line as fallback.
 * They all pass through Tell, which holds the check for consent.
 */
#include "framework/platform/core_sdk.h"

#include "engine/base/log.h"
#include "engine/host/host.h"
#include "framework/platform/consent.h"

namespace velomir {
namespace {

// Without a host that takes it the log has it.
template<class... Args>
void Tell(const char* event, const Host::Values& arguments, fmt::format_string<const Args&...> line,
          const Args&... args) {
  // The order matters: without consent the host isn't called and the line isn't logged either.
  // With it, the line is written when Call returns false.
  if (Consent::IsGiven() && !Host::Current().Call(event, arguments)) LogUtil::Log(line, args...);
}

}  // namespace

void CoreSDK::onLoginSuccess(Text uid, Text url) {
  Tell("onLoginSuccess", {uid, url}, "[BaseCoreSDK]onLoginSuccess");
}
void CoreSDK::logAd(Text sdk, Text type, Text id, Text name, Text eventname, double revenue) {
  // The line has no place for id, which goes to the host alone.
  Tell("logAd", {sdk, type, id, name, eventname, revenue},
       "[BaseCoreSDK]logAd sdk:{} type:{} name:{} eventname:{} revenue:{}", sdk, type, name, eventname,
       revenue);
}
void CoreSDK::logUserEvent(Text e, int times) {
  Tell("logUserEvent", {e, times}, "[BaseCoreSDK]logUserEvent e:{} times:{}", e, times);
}
void CoreSDK::logUserStatus(Text name, Text value) {
  Tell("logUserStatus", {name, value}, "[BaseCoreSDK]logUserStatus name:{} value:{}", name, value);
}

}  // namespace velomir
