#pragma once

#include <fstream>
#include <string>
#include <string_view>

#include "engine/base/log.h"
#include "framework/core/singleton.h"

namespace velomir {

// Hands errors to the phone's error report. A development build also writes this run's log into the data
// folder, and what ended it unexpectedly beside it.
class LogMgr : public BaseMgr<LogMgr> {
 public:
  void Init() override;
  void Dispose() override;
  ~LogMgr() override { StopListening(); }

  // An error with the calls that led to it. On the thread that logs it.
  static std::string WithStackTrace(std::string_view line);

 private:
  void OpenFiles();
  void OnLogCallback(LogLevel level, std::string_view line);
  static void Report(const std::string& text);
  void StopListening();

  int sink_ = 0;
  std::ofstream received_;
};

}  // namespace velomir
