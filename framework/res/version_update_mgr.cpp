/*
 * Brings the asset files up to date before the game starts. `StartUpProcess` starts one routine
 * that finishes an interrupted commit, clears the files of another build, unpacks the shipped
 * archive if needed and then downloads what the server lists. New files go through `files_`, so
 * they replace the old ones only after `Commit`. Failures travel as exceptions up to the loop in
 * `HandleAssetProcess`, which asks the player and starts over. The steps share `response_`,
 * `updateDatas_` and `isAffirmed_`, so requests and questions must come one after the other.
 */
#include "framework/res/version_update_mgr.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/guard.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "framework/core/app.h"
#include "framework/core/compression.h"
#include "framework/core/global_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/core/string_util.h"
#include "framework/net/net_const.h"
#include "framework/platform/app_info.h"
#include "framework/res/path_util.h"
#include "framework/res/version_mgr.h"

namespace velomir {
namespace {

namespace fs = std::filesystem;

constexpr const char* kVersion = "version.txt";
constexpr const char* kInstalledKey = "VersionUpdateMgr_beforeInstallCode";
constexpr int kFirstBundleVersionCode = 1;

std::string ListName() {
  return std::string(PathUtil::PlatformSubDataPath) + "abfiles.txt";
}

// Below the data folder, and below the server's address.
std::string PlaceOf(const FileUpdateData& file) {
  return PathUtil::PlatformSubDataPath + file.abName;
}

// None when there are no assets yet, or nobody knows which.
std::optional<std::vector<std::string>> ReadLocalVersion() {
  std::optional<std::vector<std::string>> version;
  const auto text = ReadFile(PathUtil::DataPath() / kVersion);
  if (text) Guarded("VersionUpdateMgr", [&] { version = AssetList::GetVersionData(*text); });
  return version;
}

// Turns a failed write into an exception, so that it ends in the retry loop like the other
// failures.
void Write(const fs::path& file, const std::string& content) {
  if (!WriteFile(file, content)) throw std::runtime_error("can't write " + file.string());
}

}  // namespace

void VersionUpdateMgr::StartUpProcess(Callback<> onComplete) {
  // An address that was set beforehand is kept.
  if (webAssetsUrl.empty()) webAssetsUrl = NetConst::AssetsWebUrl();
  files_ = StagedFiles(PathUtil::DataPath());
  // Reset here and not in the loop, so a player who agreed to the download isn't asked again after
  // a failed attempt.
  hasAgreed_ = false;
  Routine::Start(this, HandleAssetProcess(std::move(onComplete)));
}

Routine VersionUpdateMgr::HandleAssetProcess(Callback<> onComplete) {
  for (bool isReady = false; !isReady;) {
    try {
      // Comes first, because the steps below look at the version and the list in the target, which
      // may still lie in the committed folder.
      files_.Finish();
      HandleInstallApkProcess();
      co_await ExtractAll();
      if (AppConst::Get().IsHotUpdateMode) co_await HotUpdateAsset();
      isReady = true;
    } catch (const std::exception& error) {
      LogUtil::LogError("[VersionUpdateMgr]{}", error.what());
    }
    // Asked out here because `co_await` isn't allowed inside a catch block; `isReady` carries the
    // outcome over.
    if (!isReady)
      co_await Ask("The game's files couldn't be prepared. Please check your connection and your free space.",
                   "Try again");
  }
  LogUtil::Log("[VersionUpdateMgr]Hot Update Complete");
  onComplete();
}

// Another version of the game brings other assets; only those of the very first one stay.
void VersionUpdateMgr::HandleInstallApkProcess() {
  if (!AppConst::Get().IsReleaseApp) return;
  const std::int64_t before = StringExtend::ToLong(PrefsUtil::ReadString(kInstalledKey));
  const std::int64_t current = AppInfoConst::Get().BundleVersionCode;
  if (before == kFirstBundleVersionCode) {
    LogUtil::Log("[VersionUpdateMgr]首次安装包");
  } else if (before != current) {
    ClearEnviroment();
    LogUtil::Log("[VersionUpdateMgr]覆盖安装不同包");
  }
  // Written after the clearing: if the run is killed in between, the old code is still stored and
  // the next start clears again.
  PrefsUtil::WriteString(kInstalledKey, std::to_string(current));
  LogUtil::Log("[VersionUpdateMgr]InstallApkInfo:BeforeCode:{} CurrCode:{}", before, current);
}

void VersionUpdateMgr::ClearEnviroment() {
  fs::remove(PathUtil::DataPath() / kVersion);  // first: without it nothing else counts
  if (fs::exists(PathUtil::PlatformDataPath()))
    IOUtil::DeleteTargetFolderTheAllFileAndFolder(PathUtil::PlatformDataPath());
}

Routine VersionUpdateMgr::ExtractAll() {
  // Both files must be there to skip the unpacking. `ClearEnviroment` removes the version first,
  // so even a clearing that was cut short leads to a new unpacking.
  if (fs::exists(PathUtil::DataPath() / kVersion) && fs::exists(PathUtil::DataPath() / ListName())) co_return;
  LogUtil::Log("[VersionUpdateMgr]Start Copy Asset Package");
  App::SetLoadingUI("Reading the game's files", 5);
  const fs::path archive = AssetsFolder() / "www.zip";
  AppConst::Get().HasAssetPackage = fs::exists(archive);
  if (!AppConst::Get().HasAssetPackage) {
    LogUtil::Log("[VersionUpdateMgr]App Has Asset Package : False");
    co_return;
  }
  co_await WaitForEndOfFrame();
  LogUtil::Log("[VersionUpdateMgr]Start Extract Asset");
  App::SetLoadingUI("Unpacking the game's files", 10);
  ClearEnviroment();
  // Leftovers of an earlier attempt must go, as they would be committed along with the new files,
  // and `copy_file` below fails when its target exists.
  files_.Discard();
  // Runs on another thread, so it works on its own copies of the path and of `files_`, not on the
  // members.
  std::function<void()> unpack = [archive, files = files_] {
    const bool isUnpacked = GZipHelper::UnZip(archive, files.PlaceFor(""));
    LogUtil::Log("[VersionUpdateMgr]Extract www.zip Inside Asset Complete Result : {}",
                 isUnpacked ? "True" : "False");
    // Thrown before `Commit`, so a half unpacked archive stays in the waiting folder and the
    // target never sees it.
    if (!isUnpacked) throw std::runtime_error("can't unpack www.zip");
    fs::copy_file(AssetsFolder() / kVersion, files.PlaceFor(kVersion));
    LogUtil::Log("[VersionUpdateMgr]Extract Local {} Complete", kVersion);
    files.Commit();
  };
  co_await WaitForThreadedTask(std::move(unpack));
  LogUtil::Log("[VersionUpdateMgr]All Extract Complete");
}

Routine VersionUpdateMgr::HotUpdateAsset() {
  App::SetLoadingUIInfo("Looking for updates");
  LogUtil::Log("[VersionUpdateMgr]HotUpdateAsset");
  LogUtil::Log("[VersionUpdateMgr]Check AssetVersion");
  LogUtil::Log("[VersionUpdateMgr]Downing {}{}", webAssetsUrl, kVersion);
  co_await Fetch(kVersion);
  // Copied, since the next `Fetch` resets `response_`. The text is written to disk only at the
  // very end.
  const std::string version = response_->body;
  AppConst& app = AppConst::Get();
  app.ServerAssetVersions = AssetList::GetVersionData(version);
  const auto here = ReadLocalVersion();
  app.LocalAssetVersions = here.value_or(app.DefaultAssetVersions);
  if (here) {
    LogUtil::Log("[VersionUpdateMgr]AssetVersion Info:LocalVersion: {} | ServerVersion: {}",
                 VersionMgr::GetVersionJoinText(*here),
                 VersionMgr::GetVersionJoinText(app.ServerAssetVersions));
  } else {
    LogUtil::Log("[VersionUpdateMgr]Curr AssetVersion:No Have LocalVersion File");
  }
  // Only the third part decides: 1.0.5 here and 1.0.7 on the server means an update, while an
  // equal or higher number here ends the routine.
  const int newest = VersionMgr::GetSmallVersion(app.ServerAssetVersions);
  if (here && VersionMgr::GetSmallVersion(*here) >= newest) co_return;

  LogUtil::Log("[VersionUpdateMgr]Downing:{}{}", webAssetsUrl, ListName());
  // A missing list is caught here and lets the start go on, whereas a failed request for the
  // version above goes up to the retry loop.
  bool hasList = false;
  try {
    co_await Fetch(ListName());
    hasList = true;
  } catch (const std::exception& error) {
    LogUtil::LogError("[VersionUpdateMgr]{}", error.what());
  }
  // The game starts with the files that it has, and asks again next time.
  if (!hasList) co_return;
  const std::string list = response_->body;
  // What an attempt before has downloaded still counts, unless the server has changed its mind.
  if (ReadFile(files_.PlaceFor(ListName())) != list) {
    // Also reached when no list is waiting yet, since no content differs from any text. The list
    // is stored before the downloads, so the next attempt can tell which list the waiting files
    // belong to.
    files_.Discard();
    Write(files_.PlaceFor(ListName()), list);
  }
  co_await OnHotUpdateDown(AssetList::Read(list));
  // Reached only when every listed file has passed its check. If `OnHotUpdateDown` throws, nothing
  // is committed, and the files downloaded so far stay for the next attempt.
  Write(files_.PlaceFor(kVersion), version);
  std::function<void()> commit = [files = files_] { files.Commit(); };
  co_await WaitForThreadedTask(std::move(commit));
  app.LocalAssetVersions = app.ServerAssetVersions;
}

Routine VersionUpdateMgr::OnHotUpdateDown(std::vector<FileUpdateData> listed) {
  // Leaves in `updateDatas_` only the files that are neither at home nor waiting, so the size in
  // the question is what really has to be fetched.
  co_await GetUpdateFileDatas(std::move(listed));
  const std::int64_t total = AssetList::GetTotalLength(updateDatas_);
  if (total > 0 && !hasAgreed_) {
    co_await Ask(fmt::format("An update of {} is ready. Get it now?", AssetList::GetFileSizeInfo(total)),
                 "Update");
    hasAgreed_ = true;
  }
  LogUtil::Log("[VersionUpdateMgr]Start Hot Update Down");
  const int count = static_cast<int>(updateDatas_.size());
  for (int i = 0; i < count; ++i) {
    const FileUpdateData& file = updateDatas_[i];
    App::SetLoadingUIInfo(
        fmt::format("Downloading {} ({})", file.abName, AssetList::GetFileSizeInfo(file.length)));
    LogUtil::Log("[VersionUpdateMgr]Hot Downing {}{}", webAssetsUrl, PlaceOf(file));
    co_await Fetch(file);
    // Runs from just above 10 to 89. It multiplies before the integer division to keep the steps:
    // with 4 files the first gives 79 / 4 + 10 = 29, the second 158 / 4 + 10 = 49, the last 89.
    App::SetLoadingUIProgress((i + 1) * 79 / count + 10);
  }
  // The same check again, now on what was just downloaded: a file that doesn't match its entry is
  // still missing and stops the update. The argument is a copy, so the routine can overwrite
  // `updateDatas_`.
  co_await GetUpdateFileDatas(updateDatas_);
  if (!updateDatas_.empty()) {
    throw std::runtime_error(updateDatas_.front().abName + " isn't what is listed");
  }
}

Routine VersionUpdateMgr::GetUpdateFileDatas(std::vector<FileUpdateData> listed) {
  // Shared, because a `std::function` may be copied on its way to the thread, and each copy must
  // fill the same vector.
  const auto missing = std::make_shared<std::vector<FileUpdateData>>();
  const std::function<bool(const FileUpdateData&)> isThere =
      [files = files_, home = PathUtil::DataPath()](const FileUpdateData& file) {
        // Either place will do: a file that is unchanged since the last update, or one that an
        // interrupted download has already brought.
        return file.Matches(PlaceBelow(home, PlaceOf(file))) || file.Matches(files.PlaceFor(PlaceOf(file)));
      };
  std::function<void()> look = [=, listed = std::move(listed)] {
    std::remove_copy_if(listed.begin(), listed.end(), std::back_inserter(*missing), isThere);
  };
  co_await WaitForThreadedTask(std::move(look));
  // The member is touched only after the wait, when the other thread is done with the result.
  updateDatas_ = std::move(*missing);
}

Routine VersionUpdateMgr::Fetch(FileUpdateData file) {
  // The time limit grows with the file: 2,000,000 bytes get 10,000 + 2,000,000 / 20 = 110,000
  // milliseconds.
  constexpr std::int64_t kSlowest = 20;  // bytes a millisecond
  const std::string url = webAssetsUrl + PlaceOf(file);
  // Must be emptied before the request, or `WaitForServer` would take the previous answer for this
  // one.
  response_.reset();
  Http::Download(url, files_.PlaceFor(PlaceOf(file)), {this, &VersionUpdateMgr::OnResponse},
                 {.time = std::chrono::milliseconds(10'000 + file.length / kSlowest),
                  .bytes = static_cast<std::size_t>(file.length)});
  co_await WaitForServer(url);
}

// For small texts: the content stays in `response_->body` and no file is written, unlike the
// overload above.
Routine VersionUpdateMgr::Fetch(std::string file) {
  response_.reset();
  Http::Get(webAssetsUrl + file, {this, &VersionUpdateMgr::OnResponse});
  co_await WaitForServer(webAssetsUrl + file);
}

Routine VersionUpdateMgr::WaitForServer(std::string url) {
  const std::function<bool()> hasAnswer = [this] { return response_.has_value(); };
  co_await Until(hasAnswer);
  // A bad answer is thrown from here, so code after a `Fetch` can use `response_` without checking
  // it.
  if (!response_->IsOk()) {
    throw std::runtime_error(fmt::format("WebRequest Failed: {} Error: {} Code: {} Text: {} bytes", url,
                                         response_->error, response_->status, response_->body.size()));
  }
}

Routine VersionUpdateMgr::Ask(std::string question, std::string yes) {
  // Reset before the window is shown, or the yes to an earlier question would end this wait at
  // once.
  isAffirmed_ = false;
  App::ShowAffirmUI({question,
                     yes,
                     "Exit",
                     {this, &VersionUpdateMgr::OnAffirmed},
                     {GameMgr::Instance(), &GameMgr::QuitGame}});
  const std::function<bool()> isAffirmed = [this] { return isAffirmed_; };
  // Only a yes ends the wait; the other button is bound to `QuitGame`, so callers needn't handle a
  // refusal.
  co_await Until(isAffirmed);
}

}  // namespace velomir
