#include "engine/base/log.h"

#include <cxxabi.h>

#include <atomic>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>

#include "engine/base/guard.h"
#include "engine/base/ref.h"

namespace velomir {
namespace {

struct Sinks {
  std::recursive_mutex mutex;
  std::map<int, std::shared_ptr<LogUtil::Sink>> list;
  int lastId = 0;
  bool isPrinting = true;
};

// The log outlives everything that may still write to it.
Sinks& AllSinks() {
  static Sinks* sinks = new Sinks;
  return *sinks;
}

std::atomic<LogLevel> lowestLevel = LogLevel::Info;
thread_local bool isOfException = false;
thread_local int quietCount = 0;

}  // namespace

void LogUtil::Write(LogLevel level, std::string_view line) {
  if (!IsEnabled(level)) return;
  static constexpr const char* kNames[] = {"debug", "info", "warning", "error"};
  // A sink that logs again would call itself without end.
  thread_local bool isWriting = false;
  Sinks& sinks = AllSinks();
  std::lock_guard lock(sinks.mutex);
  if (sinks.isPrinting) {
    std::fprintf(stderr, "%s: %.*s\n", kNames[static_cast<int>(level)], static_cast<int>(line.size()),
                 line.data());
  }
  if (isWriting) return;
  isWriting = true;
  const auto copy = sinks.list;
  for (const auto& [id, sink] : copy) {
    try {
      (*sink)(level, line);
    } catch (const std::exception& error) {
      std::fprintf(stderr, "error: a log sink failed: %s\n", error.what());
    }
  }
  isWriting = false;
}

bool LogUtil::IsOfException() {
  return isOfException;
}
bool LogUtil::IsEnabled(LogLevel level) {
  return level >= (quietCount > 0 ? LogLevel::Warning : lowestLevel.load());
}
void LogUtil::EnableLog(bool isEnableLog) {
  lowestLevel = isEnableLog ? LogLevel::Info : LogLevel::Warning;
}

LogUtil::Quiet::Quiet() {
  ++quietCount;
}
LogUtil::Quiet::~Quiet() {
  --quietCount;
}

int LogUtil::AddSink(Sink sink) {
  std::lock_guard lock(AllSinks().mutex);
  const int id = ++AllSinks().lastId;
  AllSinks().list[id] = std::make_shared<Sink>(std::move(sink));
  return id;
}

void LogUtil::RemoveSink(int id) {
  std::lock_guard lock(AllSinks().mutex);
  AllSinks().list.erase(id);
}

void LogUtil::SetPrinting(bool isPrinting) {
  std::lock_guard lock(AllSinks().mutex);
  AllSinks().isPrinting = isPrinting;
}

std::string TypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  return status == 0 ? name.get() : type.name();
}

void ThrowDeadReference(const std::type_info& type) {
  throw DeadReference("used a " + TypeName(type) + " that no longer exists");
}

void LogFailure(std::string_view where) {
  isOfException = true;
  try {
    throw;
  } catch (const std::exception& error) {
    LogUtil::LogError("[{}]{}", where, error.what());
  } catch (...) {
    LogUtil::LogError("[{}]failed with an unknown exception", where);
  }
  isOfException = false;
}

}  // namespace velomir
