#include "app/session/login/login_request.h"

#include "app/session/channel_mgr.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/platform/channel.h"
#include "framework/ui/screen_const.h"

namespace velomir {
namespace {

constexpr const char* kUidKey = "LoginCtrl_localUid";
constexpr const char* kSecretKey = "LoginCtrl_localSecret";

OptionalText ReadHidden(const char* key) {
  const std::string text = PrefsUtil::ReadString(key);
  std::string plain;
  Guarded("LoginCtrl", [&] { plain = AESEncryptUtil::Decrypt(Base64EncodeUtil::Base64Decode(text)); });
  return plain.empty() ? OptionalText() : plain;
}

void WriteHidden(const char* key, const std::string& text) {
  PrefsUtil::WriteString(key, Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(text)));
}

Info DescribeDevice(BaseChannel& phone) {
  return {.pg = phone.pg(),
          .ver = phone.ver(),
          .ver_code = phone.ver_code(),
          .sdk_int = phone.sdk_int(),
          .lang = phone.lang(),
          .dev_fac = phone.dev_fac(),
          .dev_model = phone.dev_model(),
          .network = phone.network(),
          .resolution = ScreenConst::CurrResolutionInfo(),
          .channel = phone.channel(),
          .root = phone.isRoot(),
          .imsi = {},
          .tz = DateTimeMgr::GetCurrTimeZone(),
          .os_ver = phone.os_ver()};
}

}  // namespace

void FillLoginData(C2S_reg_login_data& request) {
  BaseChannel& phone = Channel::Current();
  request.pg = phone.pg();
  request.ver_code = phone.ver_code();
  request.d = phone.debug();
  request.info = DescribeDevice(phone);
  request.crypt_info.aid = phone.aid();
  if (const std::string hash = phone.hash(); !hash.empty()) request.crypt_info.hash = hash;
  request.crypt_info.uid = ReadHidden(kUidKey);
  request.crypt_info.secret = ReadHidden(kSecretKey);
  if (phone.isProxy()) request.network_config.push_back("Proxy");
  if (phone.isVPN()) request.network_config.push_back("VPN");
}

// Both or none: one proves the other.
void SaveLocalUid(const S2C_reg_login_data& reply) {
  if (reply.secret.empty()) return;
  WriteHidden(kUidKey, reply.uid);
  WriteHidden(kSecretKey, reply.secret);
  // Once in a player's life: without these nobody could find their things again.
  PrefsUtil::Save();
}

void TellHost(const S2C_reg_login_data& reply) {
  BaseChannel& phone = Channel::Current();
  phone.sendUID(reply.uid);
  // The invitation code would tell friends whose figures these are.
  phone.onProfileSignIn(reply.uid);
  if (reply.conf) {
    const auto& client = reply.conf->client;
    if (client && !client->ad_limit.text.empty()) phone.setAdLimitConfig(client->ad_limit.text);
    if (client && client->interstitial_time_interval)
      phone.setIntstitlAdInterval(client->interstitial_time_interval);
    if (!reply.conf->ads.text.empty()) phone.setAdConfig(reply.conf->ads.text);
  }
  ChannelMgr::Instance()->SendAdwords();
}

}  // namespace velomir
