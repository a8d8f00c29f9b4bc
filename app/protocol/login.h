#pragma once

#include "app/protocol/message.h"
#include "app/protocol/operation.h"
#include "app/protocol/player.h"
#include "app/protocol/preferences.h"

namespace velomir {

// The device. Subscriber and hardware numbers are part of the message, but are never sent.
struct Info {
  std::string pg;
  std::string ver;
  int ver_code = 0;
  int sdk_int = 0;
  std::string lang;
  std::string dev_fac;
  std::string dev_model;
  std::string network;
  std::string resolution;
  std::string channel;
  int root = 0;
  OptionalText imsi;
  int tz = 0;
  std::string os_ver;
  FIELDS(Info, pg, ver, ver_code, sdk_int, lang, dev_fac, dev_model, network, resolution, channel, root, imsi,
         tz, os_ver)
};

// Who is logging in. `secret` comes with the first answer, is kept in private storage and proves `uid`.
struct CryptInfo {
  OptionalText aid;
  OptionalText rc;
  OptionalText umid;
  OptionalText idfa;
  OptionalText hash;
  OptionalText uid;
  OptionalText secret;
  bool crack_conf = false;
  std::map<std::string, std::string> ids;
  FIELDS(CryptInfo, aid, rc, umid, idfa, hash, uid, secret, crack_conf, ids)
};

struct GameSettingsReqInfo {
  OptionalText hash;
  bool zip = true;
  FIELDS(GameSettingsReqInfo, hash, zip)
};

struct C2S_reg_login_data {
  std::string ver = "1.1.0";
  std::string pg;
  int ver_code = 0;
  Info info;
  CryptInfo crypt_info;
  std::vector<std::string> network_config;
  OptionalText conf_hash;
  bool d = true;
  bool relogin = false;
  int preferences_version = 0;  // with which this device goes on
  bool game_settings = true;
  std::optional<GameSettingsReqInfo> game_settings_info;
  std::vector<std::string> extra_fields = {"invite_wakeup", "invite"};
  FIELDS(C2S_reg_login_data, ver, pg, ver_code, info, crypt_info, network_config, conf_hash, d, relogin,
         preferences_version, game_settings, game_settings_info, extra_fields)
};

struct Update {
  bool must = false;
  std::string ver;
  std::string pg;
  std::string log;
  std::string url;
  std::string md5;
  FIELDS(Update, must, ver, pg, log, url, md5)
};

struct GameSettingsInfo {
  std::string hash;
  std::string zip;
  FIELDS(GameSettingsInfo, hash, zip)
};

struct S2C_reg_login_data {
  double must_delay = 0;  // seconds, with the error "RELOGIN MUST DELAY"
  std::string uid;
  std::string secret;  // only in the first answer to a new player
  int login_cnt = 0;
  int login_days = 0;
  std::string ip_country;
  std::string country;
  std::string rc;
  std::string rating_ui;
  std::optional<Update> update;
  std::string ui;
  std::string unlock_game;
  bool b = false;
  std::string invite_code;
  int now = 0;
  int reg_time = 0;
  std::shared_ptr<Basic> basic;
  std::shared_ptr<Personal> personal;
  AnyJson preferences;                    // for ReadPreferences
  int preferences_version = 0;            // grows whenever a device stores them
  bool played_elsewhere = false;          // another device did since this one read or stored them
  double gifts_credit_exchange_rate = 0;  // credits for one dollar of a gift card
  double tz = 0;
  bool need_app_list = false;
  std::optional<InviteWakeup> invite_wakeup;
  std::string conf_hash;
  std::optional<Conf> conf;
  std::string game_settings_url;
  std::optional<GameSettingsInfo> game_settings_info;
  std::optional<S2C_info_data> extra_fields;
  std::optional<DailySignInConf> daily_sign_in;
  FIELDS(S2C_reg_login_data, must_delay, uid, secret, login_cnt, login_days, ip_country, country, rc,
         rating_ui, update, ui, unlock_game, b, invite_code, now, reg_time, basic, personal, preferences,
         preferences_version, played_elsewhere, gifts_credit_exchange_rate, tz, need_app_list, invite_wakeup,
         conf_hash, conf, game_settings_url, game_settings_info, extra_fields, daily_sign_in)
};

// An account of another service, and the token with which the service proves whose it is.
struct C2S_sign_in_data {
  std::string type;  // "facebook" or "google"
  std::string id;
  std::string token;
  bool join = false;  // the player has agreed that their game becomes part of the account's
  FIELDS(C2S_sign_in_data, type, id, token, join)
};
struct S2C_sign_in_data {
  std::string uid;    // whose account it is; another player's needs a new login
  bool asks = false;  // first, whether both games become one: nothing has happened yet
  int signed_in = 0;
  FIELDS(S2C_sign_in_data, uid, asks, signed_in)
};

struct S2C_heartbeat_data {
  int time = 0;
  FIELDS(S2C_heartbeat_data, time)
};

MESSAGE_TO_SERVER(C2S_reg_login, C2S_reg_login_data)
MESSAGE_FROM_SERVER(S2C_reg_login, S2C_reg_login_data)
MESSAGE_FROM_SERVER(S2C_unlogined, AnyJson)
MESSAGE_TO_SERVER(C2S_sign_in, C2S_sign_in_data)
MESSAGE_FROM_SERVER(S2C_sign_in, S2C_sign_in_data)
MESSAGE_FROM_SERVER(S2C_except, AnyJson)
MESSAGE_TO_SERVER(C2S_heartbeat, NoData)
MESSAGE_FROM_SERVER(S2C_heartbeat, S2C_heartbeat_data)

}  // namespace velomir
