#pragma once

#include <deque>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/log.h"
#include "framework/core/singleton.h"
#include "framework/platform/circle_gesture.h"

namespace velomir {

// What developers want to know of a running game: what went wrong, how fast it is and what it runs on.
class AssistDebugMgr : public BaseMonoMgr<AssistDebugMgr> {
 public:
  struct LogData {
    std::string time;
    bool isError;
    std::string message;
  };
  // Warnings and errors, the oldest first. These are dropped in the end, warnings before errors, but still
  // counted.
  struct Records {
    std::vector<LogData> log;
    int warnings = 0, errors = 0;
  };

  // Whoever draws ten circles with one finger asks for the console; in a release it takes fifty.
  Event<> onConsole;

  void Init() override;
  // Tells the log what the game runs on.
  void StartUp() override;
  void OnUpdate() override;
  void OnDestroyed() override { LogUtil::RemoveSink(sink_); }

  Records GetRecords();
  void ClearLog();
  int GetFps() const { return static_cast<int>(1 / frameTime_ + 0.5f); }
  static int GetMemory();  // megabytes
  // One fact a line, for the tabs of the console.
  static std::string GetMemoryInfo();
  static std::string GetSystemInfo();
  static std::string GetScreenInfo();
  static std::string GetEnvironmentInfo();

 private:
  void EnableDebugLog();
  void PrintDeviceInfo();
  void AssistSetting();
  void SetAssistConsole();
  void SetAssistAppProfiler();
  void OnLogHandler(LogLevel level, std::string_view line);

  int sink_ = 0;
  CircleGesture gesture_;
  float frameTime_ = 1 / 60.f;  // smoothed
  std::mutex mutex_;            // lines come from any thread
  std::deque<LogData> log_;
  int warnings_ = 0, errors_ = 0;
};

}  // namespace velomir
