#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

namespace velomir {

enum class LogLevel { Debug, Info, Warning, Error };

// Lines go to every sink, from any thread. Names and sizes may be logged, secrets and contents may not.
class LogUtil {
 public:
  using Sink = std::function<void(LogLevel, std::string_view line)>;

  template<class... Args>
  static void Debug(fmt::format_string<Args...> text, Args&&... args) {
    if (IsEnabled(LogLevel::Debug)) Write(LogLevel::Debug, fmt::format(text, std::forward<Args>(args)...));
  }
  template<class... Args>
  static void Log(fmt::format_string<Args...> text, Args&&... args) {
    if (IsEnabled(LogLevel::Info)) Write(LogLevel::Info, fmt::format(text, std::forward<Args>(args)...));
  }
  template<class... Args>
  static void LogWarning(fmt::format_string<Args...> text, Args&&... args) {
    if (IsEnabled(LogLevel::Warning))
      Write(LogLevel::Warning, fmt::format(text, std::forward<Args>(args)...));
  }
  template<class... Args>
  static void LogError(fmt::format_string<Args...> text, Args&&... args) {
    Write(LogLevel::Error, fmt::format(text, std::forward<Args>(args)...));
  }

  static void Write(LogLevel level, std::string_view line);
  // For sinks: whether the line tells of an exception that was caught.
  static bool IsOfException();
  static bool IsEnabled(LogLevel level);
  // Warnings and errors are always written.
  static void EnableLog(bool isEnableLog);

  // While one lives, this thread writes warnings and errors only: for what is done again and again.
  class Quiet {
   public:
    Quiet();
    ~Quiet();
    Quiet(const Quiet&) = delete;
  };

  // Sinks stay until removed. The standard one prints to stderr and can be switched off.
  static int AddSink(Sink sink);
  static void RemoveSink(int id);
  static void SetPrinting(bool isPrinting);
};

// A type's name as written in the source.
std::string TypeName(const std::type_info& type);

}  // namespace velomir
