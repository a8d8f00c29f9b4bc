#pragma once

#include <fmt/core.h>

#include <initializer_list>
#include <map>
#include <set>

#include "engine/base/log.h"
#include "engine/host/host.h"
#include "framework/core/app_const.h"
#include "framework/platform/consent.h"

namespace velomir {

// Everything that the game asks of the phone, one operation a line. An operation that no host takes is
// written to the log and answered as here; nothing is granted then. Answers that take a while come as
// ChannelRawMsg events. By itself this is the channel without a phone: a development build plays one on which
// all goes well.
class BaseChannel : public Tracked {
 public:
  using Text = const std::string&;

  virtual void Init() {}
  virtual std::string GetChannelDesc() const { return "Base"; }

  // NOLINTBEGIN(readability-identifier-naming): the phone knows them by these names.
  // --- Device and build. What the phone doesn't tell is empty, 0 or false: nothing is made up.
  std::string lang() { return Ask("lang", std::string()); }
  std::string dev_fac() { return Ask("dev_fac", std::string()); }
  int sdk_int() { return Ask("sdk_int", 0); }
  std::string dev_model() { return Ask("dev_model", std::string()); }
  bool isRoot() { return Ask("isRoot", false); }
  bool isProxy() { return Ask("isProxy", false); }
  bool isVPN() { return Ask("isVPN", false); }
  std::string pg();
  int ver_code() { return Ask("ver_code", 1); }
  std::string ver();
  std::string os_ver() { return Ask("os_ver", std::string()); }
  std::string channel() { return Ask("channel", std::string()); }
  std::string hash() { return Ask("hash", std::string()); }
  bool debug() { return Ask("debug", AppConst::IsDevelopmentBuild); }
  int buildType() { return Ask("buildType", 1); }
  std::string network() { return Ask("network", std::string()); }
  bool isNetworkAvailable() { return Ask("isNetworkAvailable", true); }
  // Empty without the player's consent.
  std::string getFirebaseToken();

  // A random name. Where the phone keeps it for the game, it outlasts a new installation. Subscribers,
  // hardware and advertising profiles stay unknown.
  std::string aid();
  std::string umid() { return aid(); }
  std::string imsi() { return {}; }
  std::string idfa() { return {}; }
  std::string ids() { return {}; }

  // --- Sign-in
  bool firebaseIsLogin() { return Ask("firebaseIsLogin", false); }
  std::string getAdWords();  // empty without the player's consent
  void clearAdWords() { Do("clearAdWords", "[Channel]清除AdWords (安装来源)"); }
  void firebaseSignOut() { Do("firebaseSignOut", "[Channel]登出firebase"); }
  void accountKitTokenCheck(Text mobile);
  void facebookLogin() { SignIn("facebookLogin", "facebook"); }
  void googleLogin() { SignIn("googleLogin", "google"); }

  // --- Application
  void sendUID(Text uid) { Do("sendUID", "[Channel发送UID uid:", uid); }
  void directorInitSuccess() { Do("directorInitSuccess", "[Channel]通知客户端场景已经初始化"); }
  void hideSplashPage() { Do("hideSplashPage", "[Channel]隐藏闪屏"); }
  void feedback(Text mailbox) { Do("feedback", "[Channel]邮箱反馈 (只传邮箱)", mailbox); }
  void copy(Text copy, Text hint) { Do("copy", "[Channel]拷贝到剪切板 copy: hint：{1}", copy, hint); }
  void share(Text jsonShareContent);
  void toast(Text s) { Do("toast", "[Channel]消息框:{}", s); }
  void openAppInGooglePlay() { Do("openAppInGooglePlay", "[Channel]跳转商店App界面"); }
  void updateApp(Text json) { Do("updateApp", "[Channel]跳转到GooglePlay更新App json:", json); }

  // --- Adverts
  void setAdConfig(Text adsConfig) { Configure("setAdConfig", "设置广告配置", "adsConfig", adsConfig); }
  void setAdLimitConfig(Text adLimitJson) {
    Configure("setAdLimitConfig", "设置广告限制配置", "adLimitJson", adLimitJson);
  }
  void setIntstitlAdInterval(int timeInterval) {
    Do("setIntstitlAdInterval", "[Channel]设置插屏时间间隔 timeInterval:{}", timeInterval);
  }
  void preLoadInterstitialAd(Text placementKey) {
    Do("preLoadInterstitialAd", "[Channel]缓存插屏广告 placementKey:{}", placementKey);
  }
  bool isPreLoadIntersititialAd(Text placementKey);
  void showInterstitialAd(Text placementKey);
  void preLoadVideoAd(Text placementKey) {
    Do("preLoadVideoAd", "[Channel]缓存视频广告 placementKey:{}", placementKey);
  }
  bool isPreLoadVideoAdSuccess(Text placementKey);
  void showVideoAd(Text placementKey, int viewId);
  // Each watched video has a receipt, which names its `viewId` as "view", and is told again until the game
  // has confirmed it.
  void queryVideoReceipts() { Do("queryVideoReceipts", "[Channel]queryVideoReceipts"); }
  void confirmVideoReceipt(Text id) { Do("confirmVideoReceipt", "[Channel]confirmVideoReceipt {}", id); }
  void showBannerAdView() { Do("showBannerAdView", "[Channel]显示底部横幅广告"); }
  void hideBannerAdView() { Do("hideBannerAdView", "[Channel]隐藏底部横幅广告"); }
  void showCenterBannerAdView() { Do("showCenterBannerAdView", "[Channel]显示中部横幅广告"); }
  void hideCenterBannerAdView() { Do("hideCenterBannerAdView", "[Channel]隐藏中部横幅广告"); }

  // --- Offer walls, purchases and other applications
  void openFyber() { Do("openFyber", "[Channel]打开Fyber积分墙"); }
  void openIronsource() { Do("openIronsource", "[Channel]打开Ironsource积分墙"); }
  void openTayjor() { Do("openTayjor", "[Channel]打开Tayjor积分墙"); }
  // The price of a subscription, as JSON; empty until the store has told the phone.
  std::string subscriptionOffer(Text skuId) { return Ask("subscriptionOffer", std::string(), skuId); }
  void clickSubscribeBtn(Text skuId) { Do("clickSubscribeBtn", "[Channel]点击订阅按钮 skuId:{}", skuId); }
  void clickInAppBuyBtn(Text skuId) { Do("clickInAppBuyBtn", "[Channel]点击内购按钮 skuId:{}", skuId); }
  void queryPurchaseHistory() { Do("queryPurchaseHistory", "[Channel]查询订阅购买历史"); }
  void openAppInGooglePlayByPg(Text pg) {
    Do("openAppInGooglePlayByPg", "[Channel]跳转Google Play商店 pg:{}", pg);
  }
  // Https only.
  void openWebPage(Text url);
  bool checkAppInstalled(Text pg) { return Ask("checkAppInstalled", false, pg); }
  void openApp(Text pg) { Do("openApp", "[Channel]打开应用 pg:{}", pg); }

  // --- Statistics, with the player's consent only
  void onEvent(Text key) { Report("onEvent", "[Channel]友盟不带参数统计 key:{}", key); }
  void onEventParam(Text key, Text value) {
    Report("onEventParam", "[Channel]友盟带参数统计 key:{} value:{}", key, value);
  }
  virtual void onEventValue(Text key, int value, bool isLog);
  void onFBEvent(Text key) { Report("onFBEvent", "[Channel]FB统计 key:{}", key); }
  void onFBEvent(Text key, double value) {
    Report("onFBEvent", "[Channel]FB统计 key:{} value:{}", key, value);
  }
  void onFBEvent(Text key, Text value) { Report("onFBEvent", "[Channel]FB统计 key:{} value:{}", key, value); }
  void onFBEvent(Text key, double valueToSum, Text parametersJson) {
    Report("onFBEvent", "[Channel]FB统计 key:{} valueToSum:{}parametersJson:{}", key, valueToSum,
           parametersJson);
  }
  void onProfileSignIn(Text id) { Report("onProfileSignIn", "[Channel]统计玩家登录 id:", id); }
  void setPlayerLevel(int level) { Report("setPlayerLevel", "[Channel]统计玩家等级 level:{}", level); }
  void startLevel(Text level) { Report("startLevel", "[Channel]统计开始关卡 level:{}", level); }
  void finishLevel(Text level) { Report("finishLevel", "[Channel]统计关卡通关成功 level:{}", level); }
  void failLevel(Text level) { Report("failLevel", "[Channel]统计关卡通关失败 level:{}", level); }
  void onLoginSuccess(Text uid, Text url) { Report("onLoginSuccess", "[Channel]onLoginSuccess", uid, url); }
  void logAd(Text sdk, Text type, Text id, Text name, Text eventname, double revenue) {
    Report("logAd", "[Channel]logAd", sdk, type, id, name, eventname, revenue);
  }
  void logUserEvent(Text e, int times) { Report("logUserEvent", "[Channel]logUserEvent", e, times); }
  void logUserStatus(Text name, Text value) { Report("logUserStatus", "[Channel]logUserEvent", name, value); }

  // --- Device
  void vibrate(std::int64_t milliseconds, int amplitude) {
    Do("vibrate", "[Channel]开启震动", milliseconds, amplitude);
  }
  void virateCancel() { Do("virateCancel", "[Channel]取消震动"); }
  void reportError(Text mgr) { Report("reportError", "[Channel] 上报错误", mgr); }
  // NOLINTEND(readability-identifier-naming)

  // What the host tells by itself, by the name of its callback.
  void OnAnswer(const std::string& callback, const std::string& text);

 protected:
  // Hands an operation to the host; none when there is nobody for it.
  virtual std::optional<Host::Value> Forward(const std::string& operation, const Host::Values& arguments);
  virtual bool IsPlayed() const { return AppConst::IsDevelopmentBuild; }

 private:
  template<class... Args>
  bool Do(const char* operation, fmt::format_string<const Args&...> line, const Args&... args) {
    if (Forward(operation, {Host::Value(args)...})) return true;
    LogUtil::Log(line, args...);
    return false;
  }
  template<class... Args>
  void Report(const char* operation, fmt::format_string<const Args&...> line, const Args&... args) {
    if (Consent::IsGiven()) Do(operation, line, args...);
  }
  template<class Answer, class... Args>
  Answer Ask(const char* operation, Answer otherwise, const Args&... args) {
    const auto answer = Forward(operation, {Host::Value(args)...});
    const Answer* value = answer ? std::get_if<Answer>(&*answer) : nullptr;
    return value ? *value : otherwise;
  }
  void SignIn(const char* operation, const char* provider);
  void Configure(const char* operation, const char* what, const char* name, Text config);
  // Asked many times a second: true when the answer is a new one.
  bool IsNews(Text placementKey, bool isLoaded);

  std::map<std::string, bool> loadedAdverts_;  // by their places, as the log has been told
};

// The channel of a phone: every operation is a method of the host with the project's prefix.
class AndroidChannel : public BaseChannel {
 public:
  std::string GetChannelDesc() const override { return "Android"; }

 protected:
  std::optional<Host::Value> Forward(const std::string& operation, const Host::Values& arguments) override;
  bool IsPlayed() const override { return false; }

 private:
  std::set<std::string> missing_;
};

// Calls native functions of the program itself. They are none here yet, so what needs one throws.
class iOSChannel : public BaseChannel {
 public:
  void Init() override { Forward("init", {}); }
  void onEventValue(Text key, int value, bool isLog) override;  // NOLINT(readability-identifier-naming)

 protected:
  std::optional<Host::Value> Forward(const std::string& operation, const Host::Values& arguments) override;
};

}  // namespace velomir
