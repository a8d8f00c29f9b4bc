#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/net/http.h"
#include "engine/time/routine.h"
#include "framework/core/singleton.h"
#include "framework/res/asset_list.h"
#include "framework/res/staged_files.h"

namespace velomir {

// Prepares the downloaded assets before anything is loaded from them: unpacks those that came with the game,
// and asks the server for newer ones. Whatever interrupts it, the old assets or the new ones are there, never
// some of both.
class VersionUpdateMgr : public BaseMonoMgr<VersionUpdateMgr> {
 public:
  std::string webAssetsUrl;  // ends with "/"

  // Calls back once, when all is ready. What fails is tried again as often as the player likes.
  void StartUpProcess(Callback<> onComplete);

 private:
  Routine HandleAssetProcess(Callback<> onComplete);
  void HandleInstallApkProcess();
  void ClearEnviroment();
  Routine ExtractAll();
  Routine HotUpdateAsset();
  Routine OnHotUpdateDown(std::vector<FileUpdateData> listed);
  // Reads every file again: a list may lie about what is there.
  Routine GetUpdateFileDatas(std::vector<FileUpdateData> listed);
  Routine Fetch(FileUpdateData file);
  Routine Fetch(std::string file);

  // The server's answer or the player's.
  Routine WaitForServer(std::string url);
  void OnResponse(const HttpResponse& response) { response_ = response; }
  Routine Ask(std::string question, std::string yes);
  void OnAffirmed() { isAffirmed_ = true; }

  StagedFiles files_{{}};
  std::vector<FileUpdateData> updateDatas_;  // what is still to be downloaded
  bool hasAgreed_ = false;                   // the player, to the download
  std::optional<HttpResponse> response_;
  bool isAffirmed_ = false;
};

}  // namespace velomir
