#include "framework/platform/bugly_sdk.h"

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/host/host.h"
#include "framework/platform/device_const.h"

namespace velomir {
namespace {

struct BuglyInfo {
  std::string ChannelName, AppVersion, User;
};

}  // namespace

void BuglySDK::SetInfo(std::string ChannelName, std::string AppVersion, std::string User) {
  Globals::Get<BuglyInfo>() = {std::move(ChannelName), std::move(AppVersion), std::move(User)};
}

void BuglySDK::Init(const std::string& AppIDForAndroid, const std::string& AppIDForiOS) {
  const std::string& id = PlatformUtil::IsiOS ? AppIDForiOS : AppIDForAndroid;
  if (id.empty() || id.find("No") != id.npos) return;
  const BuglyInfo& info = Globals::Get<BuglyInfo>();
  if (Host::Current().Call("startCrashReports", {id, info.ChannelName, info.AppVersion, info.User})) {
    Log::Info("[BuglySDK]Init Done {}", id);
  }
}

}  // namespace velomir
