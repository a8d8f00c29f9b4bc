/*
 * Carries the game's requests to the phone and the answers back. Requests go through the virtual
 * Forward: the base class answers from a small table in a development build, AndroidChannel calls
 * host methods under a prefixed name, and iOSChannel calls the functions it lists and leaves the
 * rest to the base. A result of none means that nobody took the request; the public methods then
 * log it, use a default or give the answer themselves. Such answers take the same way as the
 * host's own, through OnAnswer, which turns a callback's name into a ChannelRawMsg event.
 */
#include "framework/platform/base_channel.h"

#include <fmt/args.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "engine/base/json.h"
#include "engine/net/url.h"
#include "framework/core/app.h"
#include "framework/core/dispatcher.h"
#include "framework/platform/device_const.h"

namespace velomir {
namespace {

// One callback of the host, as OnAnswer handles it. A null `line` keeps it out of the log, and
// without an `event` nothing is raised.
struct HostCallback {
  const char* name;
  const char* line;
  std::optional<ChannelRawMsg> event;
  bool isNamed = true;  // the text names an advert, and may be logged
};

// Where the last value is false, the log gets only the size of the text, because it can hold a
// phone number, a token or a purchase.
constexpr HostCallback kHostCallbacks[] = {
    {"onAccountKitMobile", "[Channel]响应验证手机号 mobile:", ChannelRawMsg::OnAccountKitMobile, false},
    {"onLoginBindToken", "[Channel]响应登入后绑定Token info:", ChannelRawMsg::OnLoginBindToken, false},
    {"sendAdwords", "[Channel]响应发送Adwords", ChannelRawMsg::SendAdwords},
    {"onInterstitialAdClose", "[Channel]响应插屏广告结束得到奖励 sdk:", ChannelRawMsg::OnInterstitialAdClose},
    {"onVideoAdLoadStart", "[Channel]响应视频广告开始加载 sdk:", ChannelRawMsg::OnVideoAdLoadStart},
    {"onVideoAdLoaded", "[Channel]响应视频广告加载成功 sdk:", ChannelRawMsg::OnVideoAdLoaded},
    {"onVideoAdFaiToLoaded", "[Channel]响应视频广告加载失败 sdk:", ChannelRawMsg::OnVideoAdFaiToLoaded},
    {"onVideoAdOpen", "[Channel]响应开始播放视频广告 sdk:", ChannelRawMsg::OnVideoAdOpen},
    {"onVideoAdClick", "[Channel]响应点击了视频广告 sdk:", ChannelRawMsg::OnVideoAdClick},
    {"onVideoAdRewarded", "[Channel]响应视频广告看完得到奖励 sdk:", ChannelRawMsg::OnVideoAdRewarded, false},
    {"onVideoAdClosed", "[Channel]响应视频广告关闭 sdk:", ChannelRawMsg::OnVideoAdClosed},
    {"onAdEvent", nullptr, ChannelRawMsg::OnAdEvent},
    {"onHandlePurchase", "[Channel]订阅回调 originalJson:", ChannelRawMsg::OnHandlePurchase, false},
    {"onFirebaseToken", "[Channel]响应FirebaseToken s:", {}, false},
    {"updatePersonInfo", "[Channel]响应更新用户信息 s:", {}, false},
    {"updateAppLists", "[Channel]响应更新应用列表 s:", {}, false},
    {"onAndroidLifecycleListener", nullptr, {}},
};

// None for what is neither.
std::optional<bool> ReadBool(std::string text) {
  // The characters go through unsigned char because tolower is undefined for negative values.
  // "True" and "TRUE" count as "true".
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  if (text == "true") return true;
  return text == "false" ? std::optional(false) : std::nullopt;
}

// Shared by the played sign-in and the played check of a number, so that both tell the same one.
constexpr const char* kPlayedMobile = "5550100";

FirebaseUserInfo PlayPlayer(const char* provider) {
  return {.isSuccess = true,
          .type = provider,
          .id = "TestID",
          .nick = "Test player",
          .sex = "2",
          .mobile = kPlayedMobile,
          .email = "test@velomir.example",
          .firebase_token = "TestToken"};
}

// Puts the text arguments into the line in their order and leaves out numbers. Surplus arguments
// do no harm, but a line with more placeholders than texts makes fmt throw.
std::string FillLine(const char* line, const Host::Values& arguments) {
  fmt::dynamic_format_arg_store<fmt::format_context> values;
  for (const Host::Value& argument : arguments) {
    if (const auto* text = std::get_if<std::string>(&argument)) values.push_back(*text);
  }
  return fmt::vformat(line, values);
}

struct PlayedFact {
  Host::Value value;
  const char* line = nullptr;
};

}  // namespace

// Knows only the operations in the table; the rest get none, and their callers log them. A fact
// with a line is logged here even when it isn't played, since Ask logs nothing.
std::optional<Host::Value> BaseChannel::Forward(const std::string& operation, const Host::Values& arguments) {
  // Each value must have exactly the type that its method asks for: Ask looks for that one type in
  // the variant and otherwise returns its default.
  static const std::map<std::string, PlayedFact> facts = {
      {"lang", {std::string("en-US")}},
      {"dev_fac", {std::string("dell")}},
      {"sdk_int", {26}},
      {"dev_model", {std::string("alien")}},
      {"isProxy", {true}},
      {"isVPN", {true}},
      {"network", {std::string("wifi")}},
      {"isPreLoadIntersititialAd", {true}},
      {"isPreLoadVideoAdSuccess", {true}},
      {"getFirebaseToken", {std::string("TestToken"), "[Channel]获取FirebaseToken"}},
      {"firebaseIsLogin", {true, "[Channel]验证是否登入firebase"}},
      {"getAdWords", {std::string(), "[Channel]获取AdWords (安装来源)"}},
      {"checkAppInstalled", {false, "[Channel]检查app是否已经安装 pg:"}}};
  const auto fact = facts.find(operation);
  if (fact == facts.end()) return {};
  if (const char* line = fact->second.line) {
    // The first argument has to be a text here; std::get throws for another type.
    LogUtil::Log("{}{}", line, arguments.empty() ? "" : std::get<std::string>(arguments[0]));
  }
  return IsPlayed() ? std::optional(fact->second.value) : std::nullopt;
}

std::string BaseChannel::pg() {
  return Ask("pg", AppConst::Get().PackageName);
}
std::string BaseChannel::ver() {
  return Ask("ver", AppConst::Get().PackageVersion);
}
std::string BaseChannel::aid() {
  return Ask("aid", DeviceConst::DeviceIdentifier());
}

// Consent is checked before Ask, so without it the host isn't even asked.
std::string BaseChannel::getFirebaseToken() {
  return Consent::IsGiven() ? Ask("getFirebaseToken", std::string()) : std::string();
}
std::string BaseChannel::getAdWords() {
  return Consent::IsGiven() ? Ask("getAdWords", std::string()) : std::string();
}

// When the host takes the sign-in, its answer comes later by OnAnswer. Otherwise one is given
// within this call: a complete test player in a development build, elsewhere a record with only
// the provider filled in.
void BaseChannel::SignIn(const char* operation, const char* provider) {
  if (Do(operation, "[Channel]登入{}", std::string(provider))) return;
  OnAnswer("onLoginBindToken",
           SerializeUtil::ToJson(IsPlayed() ? PlayPlayer(provider) : FirebaseUserInfo{.type = provider}));
}

void BaseChannel::accountKitTokenCheck(Text mobile) {
  // Unlike SignIn, this stays without an answer when no host takes it and nothing is played.
  if (Do("accountKitTokenCheck", "[Channel]验证手机号", mobile) || !IsPlayed()) return;
  OnAnswer("onAccountKitMobile", kPlayedMobile);
}

void BaseChannel::share(Text jsonShareContent) {
  LogUtil::Log("[Channel]分享 jsonShareContent:{} bytes", jsonShareContent.size());
  // The answer is given here only if no host took the request; outside a played channel it reports
  // that nothing was shared.
  if (!Forward("share", {jsonShareContent})) OnAnswer("shareSuccess", IsPlayed() ? "true" : "false");
}

// Logs only what the host didn't take, and of the configuration no more than its size.
void BaseChannel::Configure(const char* operation, const char* what, const char* name, Text config) {
  if (Forward(operation, {config})) return;
  if (config.empty()) return LogUtil::Log("[Channel]{} 配置为空", what);
  LogUtil::Log("[Channel]{} {}:{} bytes", what, name, config.size());
}

bool BaseChannel::IsNews(Text placementKey, bool isLoaded) {
  // try_emplace leaves a known entry as it is, and the exchange then stores the new answer while
  // comparing the old. For one place the answers false, false, true, true give true, false, true,
  // false.
  const auto [known, isFirst] = loadedAdverts_.try_emplace(placementKey, isLoaded);
  return isFirst || std::exchange(known->second, isLoaded) != isLoaded;
}

bool BaseChannel::isPreLoadIntersititialAd(Text placementKey) {
  const bool isLoaded = Ask("isPreLoadIntersititialAd", false, placementKey);
  if (IsNews(placementKey, isLoaded)) {
    LogUtil::Log("[Channel]是否缓存插屏广告完成 placementKey:{} isPreLoad:{}", placementKey,
                 isLoaded ? "True" : "False");
  }
  return isLoaded;
}

bool BaseChannel::isPreLoadVideoAdSuccess(Text placementKey) {
  const bool isLoaded = Ask("isPreLoadVideoAdSuccess", false, placementKey);
  if (IsNews(placementKey, isLoaded))
    LogUtil::Log("[Channel]视频广告是否缓存成功 placementKey:{}", placementKey);
  return isLoaded;
}

void BaseChannel::showInterstitialAd(Text placementKey) {
  if (Do("showInterstitialAd", "[Channel]显示插屏广告 placementKey:{}", placementKey)) return;
  // With nobody to show it, the advert counts as closed at once, so that a caller waiting for the
  // close can go on.
  OnAnswer("onInterstitialAdClose", placementKey);
}

void BaseChannel::showVideoAd(Text placementKey, int viewId) {
  if (Do("showVideoAd", "[Channel]展示视频广告 placementKey:{}", placementKey, viewId)) return;
  // Only a played channel rewards a video that no host has shown; elsewhere it is reported as not
  // loaded, so nothing is granted.
  OnAnswer(IsPlayed() ? "onVideoAdRewarded" : "onVideoAdFaiToLoaded", placementKey);
}

// The address can come from the server.
void BaseChannel::openWebPage(Text address) {
  const auto url = ParseUrl(address);
  // An address that can't be parsed is refused like one with another scheme. The warning leaves
  // the address out.
  if (!url || url->scheme != "https") return LogUtil::LogWarning("[Channel]only https pages are opened");
  Do("openWebPage", "[Channel]跳转网页 url:{}", address);
}

void BaseChannel::onEventValue(Text key, int value, bool isLog) {
  if (!Consent::IsGiven()) return;
  // Forward has to stand first: the other way round, a call with `isLog` false would never reach
  // the host.
  if (!Forward("onEventValue", {key, value}) && isLog) {
    LogUtil::Log("[Channel]友盟时长统计 key:{} value:{}", key, value);
  }
}

// Takes both the host's callbacks and the answers that this class gives itself. The two callbacks
// with a yes or no are read first, the others are looked up in the table; an unknown one leaves
// just its name in the log.
void BaseChannel::OnAnswer(const std::string& callback, const std::string& text) {
  if (callback == "shareSuccess") {
    const auto isShared = ReadBool(text);
    // A text that is neither true nor false is dropped without a log line or an event.
    if (!isShared) return;
    LogUtil::Log("[Channel]响应是否分享成功 isSuccess:{}", *isShared ? "True" : "False");
    return Raise(ChannelRawMsg::ShareSuccess, *isShared);
  }
  if (callback == "networkStatusChanged") {
    const auto isThere = ReadBool(text);
    if (!isThere) return;
    LogUtil::Log("[Channel]响应网络连接状态变化:{}", *isThere ? "已连接" : "已断开");
    // The text decides which event is raised, while the payload is asked of the channel anew.
    return Raise(
        *isThere ? ChannelRawMsg::NetworkStatusChanged_True : ChannelRawMsg::NetworkStatusChanged_False,
        isNetworkAvailable());
  }
  for (const HostCallback& known : kHostCallbacks) {
    if (callback != known.name) continue;
    if (known.line) {
      LogUtil::Log("{}{}", known.line, known.isNamed ? text : fmt::format("{} bytes", text.size()));
    }
    if (!known.event) return;
    // SendAdwords is raised without its text; the other events in the table carry it.
    return Raise(*known.event, known.event == ChannelRawMsg::SendAdwords ? Payload() : Payload(text));
  }
  LogUtil::Log("[Channel]{}", callback);
}

// Builds the host's method name from the prefix, an underscore and the operation, after exchanging
// the few names that differ. With the prefix "p", showCenterBannerAdView becomes
// p_showCenterBannerAd.
std::optional<Host::Value> AndroidChannel::Forward(const std::string& operation,
                                                   const Host::Values& arguments) {
  static const std::map<std::string, std::string> otherNames = {
      {"showCenterBannerAdView", "showCenterBannerAd"},
      {"hideCenterBannerAdView", "hideCenterBannerAd"},
      {"clickInAppBuyBtn", "clickInAppBtn"}};
  // Never asked of the host, so that buildType() gives its default of 1.
  if (operation == "buildType") return {};
  const auto other = otherNames.find(operation);
  const std::string method = AppProjectInfo_Frame::Get().SDKApiPrefix + "_" +
                             (other == otherNames.end() ? operation : other->second);
  auto answer = Host::Current().Call(method, arguments);
  // insert succeeds only the first time, so a missing method is logged once, however often the
  // game asks.
  if (!answer && missing_.insert(method).second) LogUtil::Log("[Channel]the host has no {}", method);
  // A development build of the host has a name of its own.
  const auto* name = answer && operation == "pg" ? std::get_if<std::string>(&*answer) : nullptr;
  if (name && name->ends_with(".dev")) return AppProjectInfo_Frame::Get().PackageName;
  return answer;
}

// Writes its own line whether or not the call gets through, and passes false on so that the base
// class doesn't log the same value again.
void iOSChannel::onEventValue(Text key, int value, bool isLog) {
  if (isLog && Consent::IsGiven()) LogUtil::Log("[iOSChannel]友盟时长统计 key:{} value:{}", key, value);
  BaseChannel::onEventValue(key, value, false);
}

std::optional<Host::Value> iOSChannel::Forward(const std::string& operation, const Host::Values& arguments) {
  // What is written to the log before, if anything.
  static const std::map<std::string, const char*> natives = {
      {"init", nullptr},
      {"lang", nullptr},
      {"dev_fac", nullptr},
      {"sdk_int", nullptr},
      {"dev_model", nullptr},
      {"isRoot", nullptr},
      {"isProxy", nullptr},
      {"isVPN", nullptr},
      {"pg", nullptr},
      {"ver_code", nullptr},
      {"ver", nullptr},
      {"os_ver", nullptr},
      {"channel", nullptr},
      {"aid", nullptr},
      {"debug", nullptr},
      {"buildType", nullptr},
      {"network", nullptr},
      {"isNetworkAvailable", nullptr},
      {"sendUID", nullptr},
      {"directorInitSuccess", "[iOSChannel]通知客户端场景已经初始化"},
      {"hideSplashPage", "[iOSChannel]隐藏闪屏"},
      {"feedback", "[iOSChannel]feedback"},
      {"toast", "[iOSChannel]toast"},
      {"openAppInGooglePlay", "[iOSChannel]跳转商店App界面"},
      {"updateApp", "[iOSChannel]updateApp"},
      {"preLoadInterstitialAd", "[iOSChannel]缓存插屏广告 placementKey:{}"},
      {"isPreLoadIntersititialAd", nullptr},
      {"showInterstitialAd", "[iOSChannel]显示插屏广告 placementKey:{}"},
      {"preLoadVideoAd", "[iOSChannel]缓存视频广告 placementKey:{}"},
      {"isPreLoadVideoAdSuccess", nullptr},
      {"showVideoAd", "[iOSChannel]展示视频广告 placementKey:{}"},
      {"showBannerAdView", "[iOSChannel]显示底部横幅广告"},
      {"hideBannerAdView", "[iOSChannel]隐藏底部横幅广告"},
      {"showCenterBannerAdView", "[iOSChannel]显示中部横幅广告"},
      {"hideCenterBannerAdView", "[iOSChannel]隐藏中部横幅广告"},
      {"onEvent", "[iOSChannel]友盟不带参数统计 key:{}"},
      {"onEventParam", "[iOSChannel]友盟带参数统计 key:{} value:{}"},
      {"onEventValue", nullptr},
      {"onProfileSignIn", "[iOSChannel]onProfileSignIn"},
      {"onLoginSuccess", "[iOSChannel]onLoginSuccess"},
      {"logAd", "[iOSChannel]logAd"},
      {"logUserEvent", "[iOSChannel]logUserEvent"},
      {"logUserStatus", "[iOSChannel]logUserEvent"}};
  const auto native = natives.find(operation);
  // Operations outside the table go to the base class and so get its played facts or none.
  if (native == natives.end()) return BaseChannel::Forward(operation, arguments);
  // Logged before the call, so the line is there even when the call ends in the exception below.
  if (native->second) LogUtil::Log("{}", FillLine(native->second, arguments));
  const std::string function = operation == "openAppInGooglePlay" ? "rate" : operation;
  auto answer = Host::Current().Call(function, arguments);
  // For a listed function no answer is an error and not a refusal, so the fallbacks that callers
  // keep for an empty result don't come into play.
  if (!answer) throw std::logic_error("not implemented: " + function);
  return answer;
}

}  // namespace velomir
