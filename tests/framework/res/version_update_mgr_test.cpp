/*
 * Updates the installed assets from a small server in this process and checks that the data folder
 * ends up with a complete old set or a complete new one, whatever goes wrong on the way.
 * AssetServer derives a list of digests and sizes from its files; tests then spoil an answer, cut
 * it short or kill the process. The fixture accepts offers to update at once but keeps the
 * function of other questions, so the next run goes on from a failure. New files are staged first
 * and moved into place at the end by StagedFiles.
 */
#include "framework/res/version_update_mgr.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <atomic>
#include <csignal>
#include <fstream>

#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "framework/core/app.h"
#include "framework/core/compression.h"
#include "framework/core/digest.h"
#include "framework/core/dispatcher.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/app_info.h"
#include "framework/res/path_util.h"
#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/temporary_folder.h"
#include "support/test_server.h"

namespace velomir {
namespace {

using testing::HasSubstr;
using Files = std::map<std::string, std::string>;

// A server of assets, whose answers a test can spoil.
class AssetServer {
 public:
  std::atomic<int> requestCount = 0;
  // As many bytes of that file as the server sends before it dies; -1 for all.
  std::string brokenFile;
  int brokenAfter = -1;

  // Every file gets a line name=digest=size, for instance one that ends in =4 for the four bytes
  // of same.bytes. The list describes these contents for good: spoiling a file later leaves its
  // line unchanged.
  AssetServer(const Files& files, int smallVersion) {
    TemporaryFolder folder;
    std::string list;
    for (const auto& [name, content] : files) {
      WriteFile(folder.path / "file", content);
      list += name + "=" + GetFileDigest(folder.path / "file", "MD5") + "=" + std::to_string(content.size()) +
              "\n";
      Spoil(name, content);
    }
    Spoil("abfiles.txt", list);
    files_["/version.txt"] = "version=1.0." + std::to_string(smallVersion);
  }
  std::string Url() const { return server_.Url("http"); }
  void Spoil(const std::string& file, std::string content) {
    files_["/www/android/" + file] = std::move(content);
  }

 private:
  void Serve(TestPeer& peer) {
    const std::string request = peer.ReadRequest();
    const std::string target = request.substr(4, request.find(' ', 4) - 4);
    ++requestCount;
    const auto file = files_.find(target);
    if (file == files_.end()) return peer.WriteRaw("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    const std::string& body = file->second;
    const bool isBroken = target == "/www/android/" + brokenFile;
    // Announces the full length even if less follows: 9 bytes promised and 3 sent for a broken
    // sound.bytes. As a length for substr, -1 becomes the largest number and means the whole body.
    peer.WriteRaw("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
                  body.substr(0, isBroken ? brokenAfter : -1));
  }

  Files files_;
  // Declared after files_ so that it is destroyed first, while the answers still exist.
  TestServer server_{[this](TestPeer& peer) { Serve(peer); }};
};

const Files kOld = {{"atlas/cards.bytes", "old cards"}, {"sound.bytes", "old sound"}, {"same.bytes", "same"}};
const Files kNew = {{"atlas/cards.bytes", "new cards"},
                    {"sound.bytes", "new sound"},
                    {"same.bytes", "same"},
                    {"empty.bytes", ""},
                    {"extra.bytes", "extra"}};

struct VersionUpdateTest : testing::Test, Tracked {
  VersionUpdateMgr& update = *VersionUpdateMgr::Instance();
  std::vector<std::string> questions;
  Callback<> tryAgain;  // what the last question offers
  bool isReady = false;

  VersionUpdateTest() {
    AppConst::Get().IsDevelopMode = false;
    AppConst::Get().IsHotUpdateMode = true;
    AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowAffirmUI),
                                           {this, &VersionUpdateTest::OnQuestion});
  }
  void OnQuestion(const AffirmRequest& request) {
    questions.push_back(request.contentInfo);
    if (request.affirmInfo == "Update") return request.affirmFunc();
    tryAgain = request.affirmFunc;
  }
  void Start(const AssetServer& server) {
    update.webAssetsUrl = server.Url();
    isReady = false;
    // Empties tryAgain before calling it, because the call may set it again, and Run() takes a set
    // one for a new failure.
    if (tryAgain) return std::exchange(tryAgain, {})();
    update.StartUpProcess({this, [this] { isReady = true; }});
  }
  // Until it is ready or has failed.
  void Run(const AssetServer& server) {
    Start(server);
    RunUntil([&] { return Engine::Get().Step(0.01f), isReady || tryAgain; });
  }
  static Files Installed() {
    Files files;
    const auto folder = PathUtil::PlatformDataPath();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      const std::string name = entry.path().lexically_relative(folder);
      if (entry.is_regular_file() && name != "abfiles.txt") files[name] = ReadFile(entry.path()).value();
    }
    return files;
  }
};

TEST_F(VersionUpdateTest, FetchesWhatHasChanged) {
  Run(AssetServer(kOld, 1));
  EXPECT_EQ(Installed(), kOld);
  // 9 + 9 + 4 bytes. The update below needs 9 + 9 + 0 + 5 = 23, as same.bytes is already right.
  EXPECT_THAT(questions.back(), HasSubstr("22B"));
  Run(AssetServer(kNew, 2));
  EXPECT_EQ(Installed(), kNew);
  EXPECT_THAT(questions.back(), HasSubstr("23B"));
  Run(AssetServer(kOld, 2));  // no newer
  EXPECT_EQ(Installed(), kNew);
  EXPECT_EQ(questions.size(), 2);
}

TEST_F(VersionUpdateTest, KeepsTheOldAssetsUntilAllNewOnesAreGood) {
  Run(AssetServer(kOld, 1));
  AssetServer server(kNew, 2);
  const auto expectFailure = [&](const char* error) {
    ExpectError(error);
    Run(server);
    EXPECT_FALSE(isReady);
    EXPECT_THAT(questions.back(), HasSubstr("couldn't"));
    EXPECT_EQ(Installed(), kOld);
    // Files and version number have to stay old together, since the number is what tells whether
    // an update is due.
    EXPECT_EQ(ReadFile(PathUtil::DataPath() / "version.txt"), "version=1.0.1");
  };
  server.brokenFile = "sound.bytes";
  server.brokenAfter = 3;
  expectFailure("WebRequest Failed");
  server.brokenAfter = -1;
  // As long as "new sound", so the size fits and the digest alone gives it away.
  server.Spoil("sound.bytes", "bad sound");
  expectFailure("isn't what is listed");
  server.Spoil("sound.bytes", "a longer one than listed");
  expectFailure("WebRequest Failed");
  server.Spoil("abfiles.txt", "../../evil=0123=5\n");
  expectFailure("leads outside");
  server.Spoil("abfiles.txt", "sound.bytes=0123\n");
  expectFailure("the list of files is damaged");

  // A full disk.
  AssetServer good(kNew, 2);
  // Writing past the limit would end the process by this signal; ignored, the write fails instead,
  // as it does on a full disk.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // 4 bytes for any file. The hard limit stays, or the old soft limit couldn't be set again below.
  const rlimit full{4, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  ExpectError("[Files]can't write");
  ExpectError("[VersionUpdateMgr]can't write");
  Run(good);
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_FALSE(isReady);
  EXPECT_EQ(Installed(), kOld);
  Run(good);
  EXPECT_EQ(Installed(), kNew);
  const auto isOffer = [](const std::string& question) { return question.find("ready") != question.npos; };
  EXPECT_EQ(std::count_if(questions.begin(), questions.end(), isOffer), 2) << "once for each version";
}

TEST_F(VersionUpdateTest, GoesOnWhereAnEarlierRunStopped) {
  AssetServer server(kNew, 2);
  server.brokenFile = "sound.bytes";
  server.brokenAfter = 3;
  ExpectError("WebRequest Failed");
  Run(server);

  // Acts out a restart: the waiting routine ends, and without tryAgain the next run begins at
  // StartUpProcess().
  Routine::StopAll(&update);
  tryAgain = {};
  const AssetServer good(kNew, 2);
  Run(good);
  EXPECT_EQ(Installed(), kNew);
  EXPECT_THAT(questions.back(), HasSubstr(" 9B "));
  EXPECT_EQ(good.requestCount, 3);  // version, list and what was missing
}

TEST_F(VersionUpdateTest, MendsWhatIsDamagedHere) {
  const AssetServer server(kOld, 1);
  Run(server);
  // "rust" is as long as "same", so the damage is found by content and not by size.
  WriteFile(PathUtil::PlatformDataPath() / "same.bytes", "rust");
  WriteFile(PathUtil::DataPath() / "version.txt", "rust");
  ExpectError("the version is damaged");
  Run(server);
  EXPECT_EQ(Installed(), kOld);
  EXPECT_THAT(questions.back(), HasSubstr(" 4B "));
}

TEST_F(VersionUpdateTest, UnpacksWhatCameWithTheGame) {
  TemporaryFolder assets;
  setenv("VELOMIR_ASSETS", assets.path.c_str(), 1);
  for (const auto& [name, content] : kOld) WriteFile(assets.path / "www/android" / name, content);
  WriteFile(assets.path / "www/android/abfiles.txt", "");
  WriteFile(assets.path / "version.txt", "version=1.0.7");
  GZipHelper::ZipAll(assets.path / "www", assets.path / "www.zip");
  AppConst::Get().IsReleaseApp = true;
  AppInfoConst::Get().BundleVersionCode = 3;
  // The same version as the packed one, so what gets installed comes from the archive and not from
  // the server.
  AssetServer server(kNew, 7);
  Run(server);
  EXPECT_EQ(Installed(), kOld);
  EXPECT_EQ(PrefsUtil::ReadString("VersionUpdateMgr_beforeInstallCode"), "3");

  // Another version of the game brings its own.
  WriteFile(PathUtil::PlatformDataPath() / "left.bytes", "over");
  AppInfoConst::Get().BundleVersionCode = 4;
  Run(server);
  EXPECT_EQ(Installed(), kOld);
  unsetenv("VELOMIR_ASSETS");
}

// So long after the server has got so many requests.
struct Moment {
  int request, milliseconds;
};
struct KilledUpdate : VersionUpdateTest, testing::WithParamInterface<Moment> {};

TEST_P(KilledUpdate, LeavesTheOldAssetsOrTheNewOnes) {
  // A threadsafe death test starts the program anew for the child, which runs this test from its
  // beginning up to EXPECT_EXIT.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // The process that is going to be killed gets here, too.
  static constexpr const char* kKey = "VELOMIR_TEST_UPDATE";
  if (const char* folder = std::getenv(kKey)) {
    // The child works on the parent's folder, so that the parent can look at what the kill left;
    // the old assets are installed there already.
    SetDataFolder(folder);
  } else {
    Run(AssetServer(kOld, 1));
    setenv(kKey, DataFolder().c_str(), 1);
  }
  const AssetServer server(kNew, 2);
  const auto updateAndDie = [&] {
    using Clock = std::chrono::steady_clock;
    Start(server);
    // Request 1 is the version, 2 the list, 3 to 6 the four files that differ.
    RunUntil([&] { return Engine::Get().Step(0.01f), server.requestCount >= GetParam().request; });
    const auto end = Clock::now() + std::chrono::milliseconds(GetParam().milliseconds);
    RunUntil([&] { return Engine::Get().Step(0.01f), Clock::now() >= end; });
    std::raise(SIGKILL);
  };
  EXPECT_EXIT(updateAndDie(), testing::KilledBySignal(SIGKILL), "");
  unsetenv(kKey);
  // Completes a move that was interrupted. After that the version number must agree with the
  // files, whichever set it is.
  StagedFiles(PathUtil::DataPath()).Finish();
  const bool isNew = ReadFile(PathUtil::DataPath() / "version.txt") == "version=1.0.2";
  EXPECT_EQ(Installed(), isNew ? kNew : kOld);
  Run(server);
  EXPECT_EQ(Installed(), kNew);
}

// The last file is the sixth request; what follows is checking the files and putting them into their places.
INSTANTIATE_TEST_SUITE_P(At, KilledUpdate,
                         testing::Values(Moment{2, 0}, Moment{3, 0}, Moment{6, 0}, Moment{6, 10},
                                         Moment{6, 20}, Moment{6, 40}));

TEST(AssetList, TellsSizesInAFewLetters) {
  for (const auto& [bytes, text] : std::map<std::int64_t, std::string>{
           {1023, "1023B"}, {1025, "2K"}, {1048576, "1M"}, {(5 << 20) + 1, "5M"}, {5ll << 30, "5120M"}}) {
    // Kilobytes are rounded up, 1025 to 2K, but one byte over 5M adds nothing. Gigabytes have no
    // unit of their own, so 5 << 30 is told as 5120M.
    EXPECT_EQ(AssetList::GetFileSizeInfo(bytes), text);
  }
}

TEST(StagedFiles, ComeHomeThoughInterrupted) {
  const auto target = DataFolder();
  const StagedFiles files(target);
  WriteFile(target / "a/one", "old");
  WriteFile(target / "b", "old");
  // Killed after the first of three files had been moved.
  WriteFile(target / "a/one", "new");
  // Here b has to change from a file into a folder before b/two can be put into it.
  WriteFile(target / "update.ready/b/two", "new");
  WriteFile(target / "update.ready/c", "new");
  files.Finish();
  files.Finish();
  EXPECT_EQ(ReadFile(target / "a/one"), "new");
  EXPECT_EQ(ReadFile(target / "b/two"), "new");
  EXPECT_EQ(ReadFile(target / "c"), "new");
  EXPECT_FALSE(std::filesystem::exists(target / "update.ready"));
}

}  // namespace
}  // namespace velomir
