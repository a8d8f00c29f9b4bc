/*
 * Runs the log manager through two starts in one program, with a channel that records the errors
 * sent to the host. Errors become reports after consent is given and when the main queue runs,
 * even those logged on another thread. The text on disk is read at the end, after both starts, so
 * it must hold what each of them logged.
 */
#include "framework/platform/log_mgr.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/base/guard.h"
#include "engine/base/main_queue.h"
#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/platform/channel.h"
#include "framework/platform/consent.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

struct ReportingChannel : BaseChannel {
  std::vector<std::string>* reports;
  explicit ReportingChannel(std::vector<std::string>* reports) : reports(reports) {}
  std::optional<Host::Value> Forward(const std::string& operation, const Host::Values& arguments) override {
    if (operation != "reportError") return std::nullopt;
    reports->push_back(std::get<std::string>(arguments[0]));
    // An error raised while reporting: if it were reported in turn, reports would grow with
    // further runs of the main queue.
    LogUtil::LogError("no way to report");
    return Host::Value();
  }
};

TEST(LogMgr, WritesThisRunsLogAndReportsErrorsOnce) {
  std::vector<std::string> reports;
  Channel::Init(Owned<BaseChannel>(new ReportingChannel(&reports)));
  WriteFile(DataFolder() / "Log/old_Received.log", "old");
  AppConst::Get().IsDebugVersion = true;
  LogMgr::Instance()->Init();
  LogUtil::LogWarning("a warning");
  ExpectError("without consent");
  LogUtil::LogError("without consent");
  // Nothing may come of this run: the error was logged before consent, and the list checked below
  // has no room for it.
  MainQueue::Run();
  Consent::Set(true);
  ExpectError("on purpose");
  ExpectError("no way to report");
  std::thread([] { LogUtil::LogError("on purpose"); }).join();
  EXPECT_TRUE(reports.empty());
  MainQueue::Run();
  // The second run would deliver a report that the first one had queued.
  MainQueue::Run();
  EXPECT_THAT(reports, ElementsAre(StartsWith("ERROR: on purpose\n 0# ")));
  LogMgr::Instance()->Dispose();
  LogMgr::Instance()->Init();  // a new start inside the program
  ExpectError("thrown");
  Guarded("test", [] { throw std::runtime_error("thrown"); });

  std::string text;
  int files = 0;
  for (const auto& file : std::filesystem::directory_iterator(DataFolder() / "Log")) {
    ++files;
    text += ReadFile(file.path()).value();
  }
  EXPECT_EQ(files, 2);
  EXPECT_THAT(text, HasSubstr("[WARN] (Warning): a warning\n"));
  EXPECT_THAT(text, HasSubstr("[ERROR] (Error): on purpose\n 0# "));
  EXPECT_THAT(text, HasSubstr("[ERROR] (Exception): [test]thrown\n 0# "));
}

TEST(LogMgr, StartsWithoutAFolder) {
  WriteFile(DataFolder() / "Log", "in the way");
  AppConst::Get().IsDebugVersion = true;
  ExpectError("[LogMgr]");
  LogMgr::Instance()->Init();
}

}  // namespace
}  // namespace velomir
