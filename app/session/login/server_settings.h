#pragma once

#include <optional>

#include "app/protocol/login.h"
#include "engine/base/callback.h"

namespace velomir {

// What the server sends once and the device keeps: its operation configuration and newer tables of the game.
// The login names what is kept, and gets only what is newer.
class ServerSettings : public Tracked {
 public:
  void FillRequest(C2S_reg_login_data& request);
  // Keeps the configuration that the reply brings, or puts the kept one there when it brings none.
  void SaveOperationConfig(S2C_reg_login_data& reply);
  // The same for the tables. Calls back when the game can go on: after a download, or without it when that
  // fails.
  void Take(const S2C_reg_login_data& reply, Callback<> onReady);
  // Nobody waits any more. What is on its way is kept all the same.
  void Cancel() { onReady_ = {}; }

 private:
  void ForgetAfterUpdate();
  void FillOperationConfigHash(C2S_reg_login_data& request);
  void SaveWssGameSettings(const GameSettingsInfo& info);
  void CheckGameSettingsUrl(const std::string& url);
  void RequestGameSettings();
  void OnGameSettingsResponse(bool hasFailed, const std::string& document);
  bool SaveGameSettings(const std::string& version, const std::string& document);

  std::optional<Conf> conf_;
  std::string gameSettingsUrl_;
  int gameSettingsAttempts_ = 0;
  Callback<> onReady_;
};

}  // namespace velomir
