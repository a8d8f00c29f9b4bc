/*
 * Builds the server's addresses from the project's settings and the current channel.
 */
#include "framework/net/net_const.h"

#include "framework/core/app.h"
#include "framework/platform/channel.h"

namespace velomir {

bool NetConst::IsNetAvailable() {
  return Channel::Current().isNetworkAvailable();
}

std::string NetConst::WebSocketUrl() {
  const auto& urls = AppProjectInfo_Frame::Get().WebSocketUrls;
  return urls.empty() ? "" : urls.front();
}

std::vector<std::string> NetConst::FullUrls() {
  const AppProjectInfo_Frame& info = AppProjectInfo_Frame::Get();
  std::vector<std::string> urls = info.WebSocketUrls;
  // This changes a copy, so the settings keep their bare addresses and repeated calls don't append
  // the path twice.
  for (std::string& url : urls) url += Channel::Current().debug() ? info.WebSocketTestUrl : info.WebSocketUrl;
  return urls;
}

std::string NetConst::AssetsWebUrl() {
  // The channel type's number is the index, so this order has to follow the enum: 0 gives "debug",
  // 2 gives "release". The same holds for the folders in LoginWebUrl.
  static constexpr const char* kFolders[] = {"debug", "check", "release"};
  const char* folder = kFolders[static_cast<int>(AppConst::Get().ChannelType)];
  return "https://" + AppProjectInfo_Frame::Get().Domain + "/assets/" + folder + "/";
}

std::string NetConst::LoginWebUrl() {
  static constexpr const char* kFolders[] = {"Test", "LoginServer", "TapTest"};
  const char* folder = kFolders[static_cast<int>(AppConst::Get().ChannelType)];
  return "https://" + AppProjectInfo_Frame::Get().Domain + "/" + folder + "/server_list.php";
}

}  // namespace velomir
