/*
 * Listens to the log through a sink. An error gets its stack trace on the thread that logs it and
 * then goes through the main queue to the channel's error report. In a debug version lines also go
 * to a file, and a terminate handler writes the reason of an unexpected end to a second one.
 * StopListening undoes both the sink and the handler.
 */
#include "framework/platform/log_mgr.h"

#include <fmt/chrono.h>

#include <boost/stacktrace.hpp>
#include <exception>

#include "engine/base/guard.h"
#include "engine/base/main_queue.h"
#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// Both tables are indexed by the LogLevel, so their order has to follow that enum.
constexpr const char* kTags[] = {"DEBUG", "INFO", "WARN", "ERROR"};
constexpr const char* kNames[] = {"Debug", "Log", "Warning", "Error"};

// Outlives the manager: the process may end at any moment.
std::ofstream unhandled;
// What this process writes, without the endings. A new start inside it goes on there.
std::filesystem::path files;
// Null also means that our handler isn't installed, which StopListening relies on.
std::terminate_handler otherHandler = nullptr;
// A failed report is an error, too, and must not be reported.
thread_local bool isReporting = false;

std::string TimeOfDay() {
  return fmt::format("{:%H:%M:%S}", fmt::localtime(std::time(nullptr)));
}

[[noreturn]] void OnUnresolvedExceptionHandler() {
  std::string reason = "unknown";
  try {
    // "unknown" remains when terminate was called without an exception, or for one that isn't a
    // std::exception.
    if (const auto failure = std::current_exception()) std::rethrow_exception(failure);
  } catch (const std::exception& error) {
    reason = error.what();
  } catch (...) {
  }
  unhandled << fmt::format("[{}] [ERROR] (UnresolvedException): {}", TimeOfDay(), reason) << std::endl;
  otherHandler();
  // A terminate handler must not return, so this ends the process if the other one does.
  std::abort();
}

}  // namespace

void LogMgr::Init() {
  // Channel::Init sets this flag; a call before it goes by what the flag held then.
  if (AppConst::Get().IsDebugVersion) Guarded("LogMgr", [&] { OpenFiles(); });
  sink_ = LogUtil::AddSink([this](LogLevel level, std::string_view line) { OnLogCallback(level, line); });
}

void LogMgr::OpenFiles() {
  const auto folder = DataFolder() / "Log";
  std::filesystem::create_directories(folder);
  // The first start finds `files` empty, so it clears the folder and picks a name by the time. A
  // later one in the same process keeps the name and appends.
  if (files.parent_path() != folder) {
    IOUtil::DeleteTargetFolderTheAllFileAndFolder(folder);
    files = folder / fmt::format("{:%Y-%m-%d %H.%M.%S}", fmt::localtime(std::time(nullptr)));
  }
  received_.open(files.string() + "_Received.log", std::ios::app);
  unhandled.open(files.string() + "_Unhandled.log", std::ios::app);
  // Needs StopListening before a second call, or the handler would store itself as the other one
  // and call itself without end.
  otherHandler = std::set_terminate(&OnUnresolvedExceptionHandler);
}

std::string LogMgr::WithStackTrace(std::string_view line) {
  return fmt::format("{}\n{}", line, to_string(boost::stacktrace::stacktrace()));
}

// On the thread that logs, one at a time.
void LogMgr::OnLogCallback(LogLevel level, std::string_view line) {
  const bool isError = level == LogLevel::Error, isException = isError && LogUtil::IsOfException();
  const std::string message = isError ? WithStackTrace(line) : std::string(line);
  if (isError && !isReporting) {
    // The lambda owns its text, since `line` is only a view and the report runs later.
    MainQueue::Post([text = (isException ? "EXCEPTION: " : "ERROR: ") + message] { Report(text); });
  }
  if (!received_.is_open()) return;
  const int kind = static_cast<int>(level);
  // An exception keeps the tag ERROR but is named "Exception" instead of "Error".
  received_ << fmt::format("[{}] [{}] ({}): {}", TimeOfDay(), kTags[kind],
                           isException ? "Exception" : kNames[kind], message)
            << std::endl;
}

void LogMgr::Report(const std::string& text) {
  isReporting = true;
  Guarded("LogMgr", [&] { Channel::Current().reportError(text); });
  isReporting = false;
}

void LogMgr::StopListening() {
  // The sink captures `this`, so it has to go before the object does. The exchanges let the
  // destructor call this again after Dispose.
  LogUtil::RemoveSink(std::exchange(sink_, 0));
  if (!otherHandler) return;
  std::set_terminate(std::exchange(otherHandler, nullptr));
  unhandled.close();
}

void LogMgr::Dispose() {
  BaseMgr::Dispose();
  StopListening();
}

}  // namespace velomir
