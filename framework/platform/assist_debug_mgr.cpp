#include "framework/platform/assist_debug_mgr.h"

#include <fmt/chrono.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/draw/display.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"

namespace velomir {
namespace {

constexpr std::size_t kMostLines = 200;

}  // namespace

void AssistDebugMgr::Init() {
  Log::SetLowestLevel(AppConst::Get().IsEnabledDebugLog ? LogLevel::Info : LogLevel::Warning);
  if (!AppConst::Get().IsDebugVersion) return;
  Log::Info("[AssistDebugMgr]DeviceInfo\n{}", GetDeviceInfo());
  sink_ = Log::AddSink([this](LogLevel level, std::string_view line) { OnLine(level, line); });
}

void AssistDebugMgr::OnUpdate() {
  frameTime_ += (Time::Get().realDelta - frameTime_) * 0.05f;
}

void AssistDebugMgr::OnLine(LogLevel level, std::string_view line) {
  if (level < LogLevel::Warning) return;
  std::lock_guard lock(mutex_);
  log_.push_front({fmt::format("{:%H:%M:%S}", fmt::localtime(std::time(nullptr))), level == LogLevel::Error,
                   std::string(line)});
  if (log_.size() > kMostLines) log_.pop_back();
}

std::vector<AssistDebugMgr::LogData> AssistDebugMgr::GetLog() {
  std::lock_guard lock(mutex_);
  return {log_.begin(), log_.end()};
}

void AssistDebugMgr::ClearLog() {
  std::lock_guard lock(mutex_);
  log_.clear();
}

int AssistDebugMgr::GetMemory() {
  std::int64_t all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return static_cast<int>(resident * sysconf(_SC_PAGESIZE) >> 20);
}

std::string AssistDebugMgr::GetDeviceInfo() {
  const Vec2 size = Display::GetSize();
  const Rect safe = Display::GetSafeArea();
  return fmt::format(
      "Game {} on {} processors\nMemory {} MB\nDisplay {:.0f} x {:.0f}, free of covers {:.0f} x {:.0f}",
      AppConst::Get().PackageVersion, std::thread::hardware_concurrency(), GetMemory(), size.x, size.y,
      safe.w, safe.h);
}

}  // namespace velomir
