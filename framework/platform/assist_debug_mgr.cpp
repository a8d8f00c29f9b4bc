/*
 * Gathers what a developer asks of a running game: a bounded record of warnings and errors, a
 * smoothed frame rate, and memory and device facts as text. Init hooks a sink into the log that
 * feeds OnLogHandler; the record and its two counters are shared between threads and are touched
 * only under mutex_. StartUp prints the device and then, by the switches in AppConst, asks for the
 * console and creates the profiler line. OnUpdate keeps the frame time and watches for the circle
 * gesture.
 */
#include "framework/platform/assist_debug_mgr.h"

#include <fmt/chrono.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "engine/draw/display.h"
#include "engine/host/device_facts.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "framework/core/app.h"
#include "framework/core/app_const.h"
#include "framework/core/json_config_parser.h"
#include "framework/net/net_const.h"
#include "framework/platform/assist_app_profiler.h"
#include "framework/platform/device_const.h"
#include "framework/platform/log_mgr.h"
#include "framework/platform/profiler_sampler.h"

namespace velomir {
namespace {

// Limits the kept entries only; the counters go on beyond it.
constexpr std::size_t kMostLines = 200;

}  // namespace

void AssistDebugMgr::Init() {
  EnableDebugLog();
  // The sink holds `this`, so its number is kept for OnDestroyed, which has to remove it before
  // the object goes.
  sink_ = LogUtil::AddSink([this](LogLevel level, std::string_view line) { OnLogHandler(level, line); });
}

void AssistDebugMgr::StartUp() {
  PrintDeviceInfo();
  AssistSetting();
}

void AssistDebugMgr::EnableDebugLog() {
  LogUtil::EnableLog(AppConst::Get().IsEnabledDebugLog);
}

void AssistDebugMgr::PrintDeviceInfo() {
  // Spares reading the device facts when the log would not take the line.
  if (!LogUtil::IsEnabled(LogLevel::Info)) return;
  const DeviceFacts facts = DeviceFacts::Read();
  const Vec2 size = Display::GetSize();
  LogUtil::Log(
      "[AssistDebugMgr]DeviceInfo\n"
      "CPU硬件:{}\nCPU核心数量:{}\nCPU频率:{}MHz\nGPU硬件:{}\nGPU渲染模式:{}\n系统内存:{}MB\n"
      "屏幕分辨率:{}x{}\n是否是小端字节序:{}\n电池电量:{}\n电池状态:{}",
      facts.processor, facts.processors, facts.megahertz, facts.graphics, DeviceConst::GraphicsDeviceType,
      facts.memory, size.x, size.y, NetConst::IsLittleEndian, facts.battery, facts.batteryStatus);
}

void AssistDebugMgr::AssistSetting() {
  SetAssistConsole();
  SetAssistAppProfiler();
}

void AssistDebugMgr::SetAssistConsole() {
  const AppConst& app = AppConst::Get();
  if (!app.IsDebugMode || !app.IsEnableAssistAppConsole) return;
  LogUtil::Log("[AssistDebugMgr]Init AssistConsole");
  // Only raises the event, so whoever opens the console must have subscribed before StartUp.
  onConsole();
}

void AssistDebugMgr::SetAssistAppProfiler() {
  const AppConst& app = AppConst::Get();
  if (!app.IsDebugMode || !app.IsEnableGUI || !app.IsEnableAssistAppProfiler) return;
  LogUtil::Log("[AssistDebugMgr]Init AssistAppProfiler");
  SceneObject::Create("AssistAppProfiler", &GetObject())->Add<AssistAppProfiler>();
}

void AssistDebugMgr::OnUpdate() {
  // Moves a twentieth of the way to the newest frame. From 16.7 ms, one frame of 116.7 ms adds 5
  // ms, and GetFps falls from 60 to 46 instead of to 9.
  frameTime_ += (Time::Get().realDelta - frameTime_) * 0.05f;
  const int circles = AppConst::Get().IsDebugVersion ? 10 : 50;
  if (gesture_.Follow(PointerSystem::Get().GetTouch(), circles)) onConsole();
}

void AssistDebugMgr::OnLogHandler(LogLevel level, std::string_view line) {
  if (level < LogLevel::Warning) return;
  const bool isError = level == LogLevel::Error;
  // The stack trace is made before the lock is taken, so that other threads don't wait for it.
  const std::string message = isError ? LogMgr::WithStackTrace(line) : std::string(line);
  std::lock_guard lock(mutex_);
  ++(isError ? errors_ : warnings_);
  log_.push_back({fmt::format("{:%H:%M:%S}", fmt::localtime(std::time(nullptr))), isError, message});
  if (log_.size() <= kMostLines) return;
  // Finds the oldest warning; the oldest error goes only when there is no warning left. With 200
  // errors kept, a new warning is itself the one removed, though it has been counted.
  const auto oldest = std::ranges::find(log_, false, &LogData::isError);
  log_.erase(oldest == log_.end() ? log_.begin() : oldest);
}

// Hands out a copy made under the lock, so the caller can read it at leisure while other threads
// go on logging.
AssistDebugMgr::Records AssistDebugMgr::GetRecords() {
  std::lock_guard lock(mutex_);
  return {{log_.begin(), log_.end()}, warnings_, errors_};
}

void AssistDebugMgr::ClearLog() {
  std::lock_guard lock(mutex_);
  log_.clear();
  warnings_ = errors_ = 0;
}

int AssistDebugMgr::GetMemory() {
  std::int64_t all = 0, resident = 0;
  // The second number in statm is the resident size in pages: 76800 pages of 4096 bytes give 300
  // MB. If the file can't be read, the result is 0.
  std::ifstream("/proc/self/statm") >> all >> resident;
  return static_cast<int>(resident * sysconf(_SC_PAGESIZE) >> 20);
}

std::string AssistDebugMgr::GetMemoryInfo() {
  // These figures come from the allocator, while GetMemory asks the kernel, so they need not add
  // up. Blocks mapped on their own (hblkhd) lie outside the arena and are added to it.
  const struct mallinfo2 memory = mallinfo2();
  return fmt::format(
      "Memory Information\n总内存：{}MB\n已占用内存：{}MB\n空闲中内存：{}MB\n堆内存：{}MB\n堆内存占用：{}MB",
      GetMemory(), (memory.uordblks + memory.hblkhd) >> 20, memory.fordblks >> 20,
      (memory.arena + memory.hblkhd) >> 20, memory.uordblks >> 20);
}

std::string AssistDebugMgr::GetSystemInfo() {
  const DeviceFacts facts = DeviceFacts::Read();
  return fmt::format(
      "System Information\n操作系统：{}\n系统内存：{}MB\n处理器：{}\n处理器数量：{}\n显卡：{}\n显卡类型：{}\n"
      "显卡供应商：{}\n设备模式：{}",
      facts.system, facts.memory, facts.processor, facts.processors, facts.graphics,
      DeviceConst::GraphicsDeviceType, facts.graphicsVendor, DeviceConst::DeviceModel());
}

std::string AssistDebugMgr::GetScreenInfo() {
  const Display::Mode mode = Display::GetMode();
  const Vec2 size = Display::GetSize();
  const Rect safe = Display::GetSafeArea();
  return fmt::format(
      "Screen Information\nDPI：{:.0f}\n分辨率：{} x {} @ {}Hz\n屏幕窗口分辨率: {}x{}\n"
      "安全区域：{}x{}\n缩放：{:.2f}",
      mode.dotsPerInch, mode.width, mode.height, mode.framesPerSecond, size.x, size.y, safe.w, safe.h,
      Display::GetScale());
}

std::string AssistDebugMgr::GetEnvironmentInfo() {
  return fmt::format(
      "Environment "
      "Information\n项目名称：{}\n项目版本：{}\n引擎版本：{}\n公司名称：{}\n配置版本：{}\n耗时最长：{}",
      AppProjectInfo_Frame::Get().AppName, AppConst::Get().PackageVersion, AppConst::FrameVersion,
      AppProjectInfo_Frame::Get().CompanyName,
      JsonConfigParser::IsLoaded() ? JsonConfigParser::GetVersion() : "", ProfilerSampler::GetSlowest());
}

}  // namespace velomir
