#include "app/session/login/server_settings.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "app/session/channel_mgr.h"
#include "app/session/statistic_const.h"
#include "engine/files/files.h"
#include "engine/net/url.h"
#include "framework/core/app_const.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "framework/core/compression.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/json_config_parser.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/net/http_mgr.h"
#include "framework/net/net_const.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr const char* kVersionCodeKey = "LoginCtrl_beforeVerCode";
constexpr const char* kConfHashKey = "LoginCtrl_operationConfigLocalHash";
constexpr const char* kTablesHashKey = "LoginCtrl_wssGameConfigLocalHash";
constexpr const char* kTablesUrlKey = "LoginCtrl_configLocalUrl";  // of the latest that came
constexpr const char* kConfName = "OperationConfig";
constexpr int kMaxGameSettingsAttempts = 2;
constexpr float kLateAttemptSeconds = 10;
constexpr int kLateDownloadSeconds = 10;  // nobody waits for it any more

std::filesystem::path ConfigFolder() {
  return DataFolder() / "Data/Config";
}
std::filesystem::path FileOf(const std::string& name) {
  return ConfigFolder() / (name + AppConst::ABExtName);
}

// The server names files, so a name must not lead anywhere else.
bool IsFileName(const std::string& text) {
  return !text.empty() && std::ranges::all_of(text, [](unsigned char sign) {
    return std::isalnum(sign) || sign == '-' || sign == '_';
  });
}

std::string ToDocument(const std::string& json) {
  return Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(json));
}

// With TLS the tables come inside the login's answer, else from a web address.
bool IsInsideLogin() {
  return WSNetMgr::IsWssUrl(NetConst::WebSocketUrl());
}

// Of the tables that the game was built with.
std::string BuiltInVersion() {
  std::string version;
  Guarded("ServerSettings", [&] {
    version = JsonConfigParser::VersionOf(JsonConfigParser::Decode(ConfigMgr::ReadBuiltInDocument()));
  });
  return version;
}

std::string VersionOf(const std::string& url) {
  std::string name = url.substr(url.rfind('/') + 1);
  if (name.ends_with(".json")) name.resize(name.size() - 5);
  return name;
}

void DropTablesExcept(const std::set<std::string>& names) {
  std::error_code ignored;
  const std::vector<std::filesystem::directory_entry> files{
      std::filesystem::directory_iterator(ConfigFolder(), ignored), {}};
  for (const auto& file : files) {
    if (!names.contains(file.path().stem())) std::filesystem::remove(file.path(), ignored);
  }
}

// How long it took, under the name of its end.
void ReportDownload(bool isKept) {
  const char* ends[] = {StatisticConst::game_settings_url_fail, StatisticConst::game_settings_url_success};
  ChannelMgr::Instance()->EndEventTimer(ends[isKept], UINT32_MAX, true);
  ChannelMgr::Instance()->CancelEventTimer(ends[!isKept]);
}

}  // namespace

void ServerSettings::FillRequest(C2S_reg_login_data& request) {
  ForgetAfterUpdate();
  FillOperationConfigHash(request);
  if (!IsInsideLogin()) return;
  request.game_settings_info.emplace().hash = BuiltInVersion();
  const std::string hash = PrefsUtil::ReadString(kTablesHashKey);
  const auto document = IsFileName(hash) ? ReadFile(FileOf("W" + hash)) : std::nullopt;
  if (!document || !Guarded("ServerSettings", [&] { JsonConfigParser::Decode(*document); })) return;
  AppConst::Get().ConfigServerVersion = "W" + hash;
  request.game_settings_info->hash = hash;
}

// A newer version of the game brings its own.
void ServerSettings::ForgetAfterUpdate() {
  const int version = Channel::Current().ver_code();
  if (PrefsUtil::ReadInt(kVersionCodeKey, version) < version)
    IOUtil::DeleteTargetFolderTheAllFileAndFolder(ConfigFolder());
  PrefsUtil::WriteInt(kVersionCodeKey, version);
}

void ServerSettings::FillOperationConfigHash(C2S_reg_login_data& request) {
  const std::string hash = PrefsUtil::ReadString(kConfHashKey);
  const auto document = ReadFile(FileOf(kConfName));
  if (hash.empty() || !document) return;
  if (Guarded("ServerSettings", [&] { FromJson(JsonConfigParser::Decode(*document), conf_.emplace()); })) {
    request.conf_hash = hash;
  } else {
    conf_.reset();
    request.crypt_info.crack_conf = true;
  }
}

void ServerSettings::Take(const S2C_reg_login_data& reply, Callback<> onReady) {
  onReady_ = std::move(onReady);
  if (!IsInsideLogin()) return CheckGameSettingsUrl(reply.game_settings_url);
  if (reply.game_settings_info) SaveWssGameSettings(*reply.game_settings_info);
  std::exchange(onReady_, {})();
}

void ServerSettings::SaveOperationConfig(S2C_reg_login_data& reply) {
  if (!reply.conf) {
    reply.conf = conf_;
  } else if (WriteFile(FileOf(kConfName), ToDocument(SerializeUtil::ToJson(*reply.conf)))) {
    PrefsUtil::WriteString(kConfHashKey, reply.conf_hash);
    LogUtil::Log("[LoginCtrl]Update OperationConfig Succeed");
  }
  if (reply.conf) DateTimeMgr::SetServerDayBegin(reply.conf->day_begins);
}

void ServerSettings::SaveWssGameSettings(const GameSettingsInfo& info) {
  if (info.zip.empty() || !IsFileName(info.hash)) return;
  std::string document;
  const bool isReadable =
      Guarded("ServerSettings", [&] { document = ToDocument(ZlibHelper::DecompressString(info.zip)); });
  if (isReadable && SaveGameSettings("W" + info.hash, document))
    PrefsUtil::WriteString(kTablesHashKey, info.hash);
}

void ServerSettings::CheckGameSettingsUrl(const std::string& url) {
  const std::string version = VersionOf(url);
  const bool isBuiltIn = version == AppConst::Get().ConfigInternalVersion || version == BuiltInVersion();
  if (isBuiltIn) AppConst::Get().ConfigServerVersion.clear();
  if (isBuiltIn || !IsFileName(version)) return std::exchange(onReady_, {})();
  if (std::filesystem::exists(FileOf(version))) {
    AppConst::Get().ConfigServerVersion = version;
    return std::exchange(onReady_, {})();
  }
  // Until others have come these serve best: the server may no longer know those of the game itself.
  const std::string latest = VersionOf(PrefsUtil::ReadString(kTablesUrlKey));
  if (IsFileName(latest) && std::filesystem::exists(FileOf(latest))) {
    AppConst::Get().ConfigServerVersion = latest;
  }
  gameSettingsUrl_ = url;
  gameSettingsAttempts_ = 0;
  // Who is playing needn't wait: the new ones count from the next start on.
  if (AppGlobal::Get().IsGameStart) std::exchange(onReady_, {})();
  RequestGameSettings();
}

void ServerSettings::RequestGameSettings() {
  ++gameSettingsAttempts_;
  if (onReady_) {
    WSNetMgr::Instance()->state = WSNetState::RequestConfiging;
    Raise(AppMsg::Http_RequestConfiging);
  }
  ChannelMgr& statistics = *ChannelMgr::Instance();
  statistics.SendEventParam(StatisticConst::game_settings_url_request, std::to_string(gameSettingsAttempts_));
  statistics.StartEventTimer(StatisticConst::game_settings_url_success);
  statistics.StartEventTimer(StatisticConst::game_settings_url_fail);
  const int seconds =
      gameSettingsAttempts_ > kMaxGameSettingsAttempts ? kLateDownloadSeconds : HttpMgr::DefaultTimeout;
  HttpMgr::Instance()->GetUrl(gameSettingsUrl_, {this, &ServerSettings::OnGameSettingsResponse}, seconds);
}

void ServerSettings::OnGameSettingsResponse(bool hasFailed, const std::string& document) {
  const bool isKept = !hasFailed && SaveGameSettings(VersionOf(gameSettingsUrl_), document);
  if (isKept) PrefsUtil::WriteString(kTablesUrlKey, gameSettingsUrl_);
  ReportDownload(isKept);
  if (!isKept && gameSettingsAttempts_ < kMaxGameSettingsAttempts) return RequestGameSettings();
  const bool isLate = gameSettingsAttempts_ > kMaxGameSettingsAttempts;
  LogUtil::Log("[LoginCtrl]{}Update Config {}", isLate ? "Save " : "", isKept ? "Succeed" : "Failed");
  // The game goes on with the tables that it has. What a last attempt brings counts from the next start on.
  if (!isKept && gameSettingsAttempts_ == kMaxGameSettingsAttempts) {
    TimerUtil::GlobalSimpleTimer()->AddTimer(kLateAttemptSeconds,
                                             {this, &ServerSettings::RequestGameSettings});
  }
  std::exchange(onReady_, {})();
}

// Only what can be read is stored: a bad file must not spoil the next starts.
bool ServerSettings::SaveGameSettings(const std::string& version, const std::string& document) {
  if (!Guarded("ServerSettings", [&] { JsonConfigParser::Decode(document); })) return false;
  if (!WriteFile(FileOf(version), document)) return false;
  DropTablesExcept({kConfName, version, std::exchange(AppConst::Get().ConfigServerVersion, version)});
  return true;
}

}  // namespace velomir
