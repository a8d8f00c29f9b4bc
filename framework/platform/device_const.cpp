/*
 * Answers questions about the device from the channel, the host's facts and the preferences. The
 * network checks combine the channel's availability with the name of its network.
 */
#include "framework/platform/device_const.h"

#include <fmt/core.h>

#include <random>
#include <thread>

#include "engine/host/device_facts.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// Set while statics are initialized, which has to happen on the main thread for IsRunInMainThread
// to hold.
const std::thread::id kMainThread = std::this_thread::get_id();

bool IsLocal(const std::string& network) {
  return network == "wifi" || network == "ethernet";
}

}  // namespace

std::string DeviceConst::DeviceIdentifier() {
  static constexpr const char* kKey = "Channel_newAidTest";
  if (PrefsUtil::ReadString(kKey).empty()) {
    std::random_device random;
    // Four numbers, each padded to 8 hex digits, make 32 characters. Later calls find them stored
    // and keep them.
    PrefsUtil::WriteString(kKey,
                           fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random()));
  }
  return PrefsUtil::ReadString(kKey);
}

std::string DeviceConst::DeviceModel() {
  return Channel::Current().dev_model();
}
std::string DeviceConst::GraphicsDeviceName() {
  return DeviceFacts::Read().graphics;
}

bool DeviceConst::IsCanNetAvailable() {
  return Channel::Current().isNetworkAvailable();
}
bool DeviceConst::IsLocalAreaNetwork() {
  return IsCanNetAvailable() && IsLocal(Channel::Current().network());
}
bool DeviceConst::IsCarrierDataNetwork() {
  const std::string network = Channel::Current().network();
  // Another name than the two local ones counts as carrier data, even an unknown one; an empty
  // name counts as neither.
  return IsCanNetAvailable() && !network.empty() && !IsLocal(network);
}

bool DeviceConst::IsRunInMainThread() {
  return std::this_thread::get_id() == kMainThread;
}

}  // namespace velomir
