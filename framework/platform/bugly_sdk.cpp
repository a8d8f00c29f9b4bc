/*
 * Keeps the channel, version and user in a global until Init hands them to the host with the id
 * for the platform. SetInfo has to come before Init, which reads them once and passes on what is
 * there.
 */
#include "framework/platform/bugly_sdk.h"

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/host/host.h"
#include "framework/platform/device_const.h"

namespace velomir {
namespace {

struct BuglyInfo {
  std::string channelName, appVersion, user;
};

}  // namespace

void BuglySDK::SetInfo(std::string channelName, std::string appVersion, std::string user) {
  Globals::Get<BuglyInfo>() = {std::move(channelName), std::move(appVersion), std::move(user)};
}

void BuglySDK::Init(const std::string& idForAndroid, const std::string& idForIOS) {
  const std::string& id = PlatformUtil::IsiOS ? idForIOS : idForAndroid;
  // The search covers the whole id, so "None" is turned down like "No".
  if (id.empty() || id.find("No") != id.npos) return;
  const BuglyInfo& info = Globals::Get<BuglyInfo>();
  if (Host::Current().Call("startCrashReports", {id, info.channelName, info.appVersion, info.user})) {
    LogUtil::Log("[BuglySDK]Init Done {}", id);
  }
}

}  // namespace velomir
