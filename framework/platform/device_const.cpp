#include "framework/platform/device_const.h"

#include <fmt/core.h>

#include <random>
#include <thread>

#include "engine/host/device_facts.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr const char* kLocalNetwork = "wifi";
const std::thread::id kMainThread = std::this_thread::get_id();

}  // namespace

std::string DeviceConst::DeviceIdentifier() {
  static constexpr const char* key = "Channel_newAidTest";
  if (PrefsUtil::ReadString(key).empty()) {
    std::random_device random;
    PrefsUtil::WriteString(key,
                           fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random()));
  }
  return PrefsUtil::ReadString(key);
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
  return IsCanNetAvailable() && Channel::Current().network() == kLocalNetwork;
}
bool DeviceConst::IsCarrierDataNetwork() {
  const std::string network = Channel::Current().network();
  return IsCanNetAvailable() && !network.empty() && network != kLocalNetwork;
}

bool DeviceConst::IsRunInMainThread() {
  return std::this_thread::get_id() == kMainThread;
}

}  // namespace velomir
