#include <gtest/gtest.h>

#include <memory>
#include <mutex>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/files/files.h"
#include "support/expect_error.h"
#include "support/noon.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

std::mutex mutex;
std::vector<std::string> expected, unexpected;

void OnLine(LogLevel level, std::string_view line) {
  if (level != LogLevel::Error) return;
  std::lock_guard lock(mutex);
  const auto isAnnounced = [&](const std::string& part) { return line.find(part) != std::string::npos; };
  const auto found = std::find_if(expected.begin(), expected.end(), isAnnounced);
  const bool isRefusal = line.starts_with("[WSNetDispatcher]DispatchResponse");  // the server's, not a fault
  if (found == expected.end() && isRefusal) return;
  if (found == expected.end()) {
    unexpected.emplace_back(line);
  } else {
    expected.erase(found);
  }
}

// Each test begins with an empty data folder and no process-wide values, and ends without unannounced errors.
class Surroundings : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    folder_ = std::make_unique<TemporaryFolder>();
    SetDataFolder(folder_->path);
    setenv("TZ", "UTC", 1);
    tzset();
    Clock::JumpWallClock(kNoon * 1000 - Clock::UtcMillis());
  }
  void OnTestEnd(const testing::TestInfo&) override {
    Globals::Clear();
    MainQueue::Clear();
    folder_.reset();
    std::lock_guard lock(mutex);
    for (const auto& line : unexpected) ADD_FAILURE() << "logged an error: " << line;
    for (const auto& part : expected) ADD_FAILURE() << "didn't log the announced error: " << part;
    unexpected.clear();
    expected.clear();
  }
  std::unique_ptr<TemporaryFolder> folder_;
};

}  // namespace

void ExpectError(std::string part) {
  std::lock_guard lock(mutex);
  expected.push_back(std::move(part));
}

}  // namespace velomir

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new velomir::Surroundings);
  velomir::LogUtil::SetPrinting(false);
  velomir::LogUtil::AddSink(velomir::OnLine);
  return RUN_ALL_TESTS();
}
