#include "framework/platform/base_channel.h"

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

struct HostCallback {
  const char* name;
  const char* line;
  ChannelRawMsg event;
  bool isNamed = true;  // the text names an advert, and may be logged
};

constexpr HostCallback kHostCallbacks[] = {
    {"onAccountKitMobile", "响应验证手机号", ChannelRawMsg::OnAccountKitMobile, false},
    {"onLoginBindToken", "响应登入后绑定Token", ChannelRawMsg::OnLoginBindToken, false},
    {"sendAdwords", "响应发送Adwords", ChannelRawMsg::SendAdwords, false},
    {"onInterstitialAdClose", "响应插屏广告结束得到奖励 sdk:", ChannelRawMsg::OnInterstitialAdClose},
    {"onVideoAdLoadStart", "响应视频广告开始加载 sdk:", ChannelRawMsg::OnVideoAdLoadStart},
    {"onVideoAdLoaded", "响应视频广告加载成功 sdk:", ChannelRawMsg::OnVideoAdLoaded},
    {"onVideoAdFaiToLoaded", "响应视频广告加载失败 sdk:", ChannelRawMsg::OnVideoAdFaiToLoaded},
    {"onVideoAdOpen", "响应开始播放视频广告 sdk:", ChannelRawMsg::OnVideoAdOpen},
    {"onVideoAdClick", "响应点击了视频广告 sdk:", ChannelRawMsg::OnVideoAdClick},
    {"onVideoAdRewarded", "响应视频广告看完得到奖励", ChannelRawMsg::OnVideoAdRewarded, false},
    {"onVideoAdClosed", "响应视频广告关闭 sdk:", ChannelRawMsg::OnVideoAdClosed},
    {"onAdEvent", nullptr, ChannelRawMsg::OnAdEvent},
    {"onHandlePurchase", "订阅回调", ChannelRawMsg::OnHandlePurchase, false},
};

// Anything but "true" counts as false.
bool IsTrue(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text == "true";
}

}  // namespace

std::optional<Host::Value> BaseChannel::Forward(const std::string&, const Host::Values&) {
  return {};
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

std::string BaseChannel::getFirebaseToken() {
  return Consent::IsGiven() ? Ask("getFirebaseToken", std::string()) : std::string();
}
std::string BaseChannel::getAdWords() {
  return Consent::IsGiven() ? Ask("getAdWords", std::string()) : std::string();
}

void BaseChannel::SignIn(const char* operation, const char* provider) {
  if (Do(operation, "[Channel]登入{}", std::string(provider))) return;
  FirebaseUserInfo info;
  info.type = provider;
  OnAnswer("onLoginBindToken", ToJsonText(info));
}

void BaseChannel::share(Text jsonShareContent) {
  if (!Do("share", "[Channel]分享", jsonShareContent)) OnAnswer("shareSuccess", "false");
}

void BaseChannel::showInterstitialAd(Text placementKey) {
  if (Do("showInterstitialAd", "[Channel]显示插屏广告 placementKey:{}", placementKey)) return;
  OnAnswer("onInterstitialAdClose", placementKey);
}

void BaseChannel::showVideoAd(Text placementKey, int viewId) {
  if (Do("showVideoAd", "[Channel]展示视频广告 placementKey:{}", placementKey, viewId)) return;
  OnAnswer("onVideoAdFaiToLoaded", placementKey);
}

// The address can come from the server.
void BaseChannel::openWebPage(Text address) {
  const auto url = ParseUrl(address);
  if (!url || url->scheme != "https") return Log::Warning("[Channel]only https pages are opened");
  Do("openWebPage", "[Channel]跳转网页 url:{}", address);
}

void BaseChannel::onEventValue(Text key, int value, bool isLog) {
  if (!Consent::IsGiven()) return;
  if (!Forward("onEventValue", {key, value}) && isLog) {
    Log::Info("[Channel]友盟时长统计 key:{} value:{}", key, value);
  }
}

void BaseChannel::OnAnswer(const std::string& callback, const std::string& text) {
  if (callback == "shareSuccess") {
    Log::Info("[Channel]响应是否分享成功 isSuccess:{}", IsTrue(text));
    return Raise(ChannelRawMsg::ShareSuccess, IsTrue(text));
  }
  if (callback == "networkStatusChanged") {
    Log::Info("[Channel]响应网络连接状态变化:{}", IsTrue(text) ? "已连接" : "已断开");
    return Raise(
        IsTrue(text) ? ChannelRawMsg::NetworkStatusChanged_True : ChannelRawMsg::NetworkStatusChanged_False,
        isNetworkAvailable());
  }
  for (const HostCallback& known : kHostCallbacks) {
    if (callback != known.name) continue;
    if (known.line) Log::Info("[Channel]{}{}", known.line, known.isNamed ? text : "");
    return Raise(known.event, known.event == ChannelRawMsg::SendAdwords ? Payload() : Payload(text));
  }
  Log::Info("[Channel]{}", callback);
}

std::optional<Host::Value> AndroidChannel::Forward(const std::string& operation,
                                                   const Host::Values& arguments) {
  static const std::map<std::string, std::string> otherNames = {
      {"showCenterBannerAdView", "showCenterBannerAd"},
      {"hideCenterBannerAdView", "hideCenterBannerAd"},
      {"clickInAppBuyBtn", "clickInAppBtn"}};
  if (operation == "buildType") return {};
  const auto other = otherNames.find(operation);
  const std::string method = AppProjectInfo_Frame::Get().SDKApiPrefix + "_" +
                             (other == otherNames.end() ? operation : other->second);
  auto answer = Host::Current().Call(method, arguments);
  if (!answer && missing_.insert(method).second) Log::Info("[Channel]the host has no {}", method);
  // A development build of the host has a name of its own.
  const auto* name = answer && operation == "pg" ? std::get_if<std::string>(&*answer) : nullptr;
  if (name && name->ends_with(".dev")) return AppProjectInfo_Frame::Get().PackageName;
  return answer;
}

std::optional<Host::Value> iOSChannel::Forward(const std::string& operation, const Host::Values& arguments) {
  static const std::set<std::string> natives = {"lang",
                                                "dev_fac",
                                                "sdk_int",
                                                "dev_model",
                                                "isRoot",
                                                "isProxy",
                                                "isVPN",
                                                "pg",
                                                "ver_code",
                                                "ver",
                                                "os_ver",
                                                "channel",
                                                "debug",
                                                "buildType",
                                                "network",
                                                "isNetworkAvailable",
                                                "sendUID",
                                                "directorInitSuccess",
                                                "hideSplashPage",
                                                "feedback",
                                                "toast",
                                                "openAppInGooglePlay",
                                                "updateApp",
                                                "preLoadInterstitialAd",
                                                "isPreLoadIntersititialAd",
                                                "showInterstitialAd",
                                                "preLoadVideoAd",
                                                "isPreLoadVideoAdSuccess",
                                                "showVideoAd",
                                                "showBannerAdView",
                                                "hideBannerAdView",
                                                "showCenterBannerAdView",
                                                "hideCenterBannerAdView",
                                                "onEvent",
                                                "onEventParam",
                                                "onEventValue",
                                                "onProfileSignIn",
                                                "onLoginSuccess",
                                                "logAd",
                                                "logUserEvent",
                                                "logUserStatus"};
  if (!natives.contains(operation)) return {};
  const std::string function = operation == "openAppInGooglePlay" ? "rate" : operation;
  auto answer = Host::Current().Call(function, arguments);
  if (!answer) throw std::logic_error("not implemented: " + function);
  return answer;
}

}  // namespace velomir
