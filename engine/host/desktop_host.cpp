#include "engine/host/desktop_host.h"

#include <SDL2/SDL_misc.h>
#include <fmt/format.h>
#include <openssl/hmac.h>

#include <array>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <random>
#include <sstream>

#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/draw/display.h"
#include "engine/files/files.h"
#include "engine/net/url.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

#ifdef NDEBUG
constexpr bool kIsDebug = false;
#else
constexpr bool kIsDebug = true;
#endif

std::string Text(const Host::Values& arguments, std::size_t place = 0) {
  const auto* text = place < arguments.size() ? std::get_if<std::string>(&arguments[place]) : nullptr;
  return text ? *text : "";
}

std::string Write(const Host::Value& value) {
  return std::visit(
      [](const auto& held) -> std::string {
        if constexpr (std::is_same_v<std::decay_t<decltype(held)>, std::monostate>)
          return "";
        else
          return fmt::format("{}", held);
      },
      value);
}

// "de_DE.UTF-8" is "de-DE" to phones.
std::string Language() {
  const char* set = std::getenv("LANG");
  std::string language = set ? set : "";
  language.resize(std::min(language.find('.'), language.size()));
  if (language.size() != 5 || language[2] != '_') return "";
  language[2] = '-';
  return language;
}

std::string Sign(const std::string& key, const std::string& text) {
  std::array<unsigned char, 32> proof;
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
       reinterpret_cast<const unsigned char*>(text.data()), text.size(), proof.data(), nullptr);
  return fmt::format("{:02x}", fmt::join(proof, ""));
}

// What others than the game would remember: the adverts' network and the store.
std::filesystem::path ReceiptsFile() {
  return DataFolder() / "video_receipts.json";
}
std::filesystem::path PurchasesFile() {
  return DataFolder() / "purchases.json";
}

// Beside the game's folder, not in it: who installs the game anew still has the same phone.
std::filesystem::path PhoneFile() {
  return (DataFolder() / "").parent_path().string() + ".phone";
}

std::string RandomName() {
  std::random_device random;
  return fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
}

Json ReadKept(const std::filesystem::path& file) {
  const Json kept = ParseJson(ReadFile(file).value_or("{}"));
  return kept.is_object() ? kept : Json::object();
}

// SDL reports success also where it finds nobody who opens pages.
bool ShowInBrowser(const std::string& url) {
  return std::system("command -v xdg-open >/dev/null") == 0 && SDL_OpenURL(url.c_str()) == 0;
}

std::int64_t Now() {
  return Clock::UtcMillis() / 1000;
}

// The token says until when it is paid, and proves it.
Json Sell(const std::string& key, const std::string& product, int seconds) {
  const std::string order =
      fmt::format("desktop-{:08x}{:08x}", std::random_device()(), std::random_device()());
  const std::int64_t until = Now() + seconds;
  const std::string proof = Sign(key, fmt::format("purchase:{}:{}:{}", order, product, until));
  return {{"orderId", order},
          {"productId", product},
          {"purchaseToken", fmt::format("{}.{}", until, proof)},
          {"until", until}};
}

}  // namespace

DesktopHost::DesktopHost()
    : openPage(&ShowInBrowser),
      copyText(&Display::SetClipboard),
      countEvent([](const std::string& event) { LogUtil::Log("[Statistics]{}", event); }) {
  AddFacts();
  AddSignIn();
  AddPages();
  AddAdverts();
  AddPurchases();
  AddStatistics();
  // Reports and the like have nobody here who would want them.
  Does("sendUID", [this](const Values& arguments) { uid_ = Text(arguments); });
  for (const char* method : {"directorInitSuccess", "hideSplashPage", "setAdConfig", "setAdLimitConfig",
                             "setIntstitlAdInterval", "vibrate", "virateCancel", "reportError"}) {
    Does(method, [](const Values&) {});
  }
  if (const char* script = std::getenv("VELOMIR_HOST")) Play(script);
}

void DesktopHost::Does(const std::string& method, std::function<void(const Values&)> action) {
  methods_[method] = [action = std::move(action)](const Values& arguments) {
    action(arguments);
    return Value();
  };
}

std::optional<Host::Value> DesktopHost::Call(const std::string& method, const Values& arguments) {
  constexpr std::string_view kPrefix = "velomir_";
  const std::string_view name = method;
  const auto found = methods_.find(name.starts_with(kPrefix) ? name.substr(kPrefix.size()) : name);
  if (found == methods_.end()) return std::nullopt;
  return found->second(arguments);
}

void DesktopHost::Play(std::string_view script) {
  std::istringstream parts{std::string(script)};
  for (std::string part; parts >> part;) {
    const auto equals = part.find('=');
    if (equals == part.npos) {
      LogUtil::LogWarning("[DesktopHost]\"{}\" is no part of a script", part);
      continue;
    }
    const std::string what = part.substr(0, equals);
    const bool wasOnline = !Plays("network", "off");
    script_[what] = part.substr(equals + 1);
    const bool isOnline = !Plays("network", "off");
    if (isOnline != wasOnline) Answer("networkStatusChanged", isOnline ? "true" : "false");
  }
}

bool DesktopHost::Plays(const std::string& what, std::string_view course) const {
  const auto found = script_.find(what);
  return found != script_.end() && found->second == course;
}

void DesktopHost::AddFacts() {
  const auto fact = [this](const char* name, Value value) {
    methods_[name] = [value](const Values&) { return value; };
  };
  fact("lang", Language());
  fact("dev_fac", "desktop");
  fact("dev_model", "desktop");
  fact("os_ver", "");
  fact("isRoot", false);
  fact("isProxy", false);
  fact("isVPN", false);
  fact("pg", "desktop.dev");
  fact("channel", "desktop");
  fact("hash", "");
  fact("getFirebaseToken", "");
  fact("checkAppInstalled", false);
  methods_["aid"] = [](const Values&) -> Value {
    if (!ReadFile(PhoneFile())) WriteFile(PhoneFile(), RandomName());
    return ReadFile(PhoneFile()).value_or("");
  };
  methods_["debug"] = [this](const Values&) {
    return kIsDebug ? !Plays("debug", "off") : Plays("debug", "on");
  };
  methods_["isNetworkAvailable"] = [this](const Values&) { return !Plays("network", "off"); };
}

void DesktopHost::AddSignIn() {
  methods_["firebaseIsLogin"] = [this](const Values&) { return Plays("sign-in", "done"); };
  Does("firebaseSignOut", [this](const Values&) { script_.erase("sign-in"); });
  Does("facebookLogin", [this](const Values&) { SignIn("facebook"); });
  Does("googleLogin", [this](const Values&) { SignIn("google"); });
  // A phone asks for the number if the game doesn't have one.
  Does("accountKitTokenCheck", [this](const Values& arguments) {
    const std::string number = Text(arguments);
    if (!Plays("sign-in", "failed")) Answer("onAccountKitMobile", number.empty() ? "+15550100" : number);
  });
  methods_["getAdWords"] = [this](const Values&) { return script_["referrer"]; };
  Does("clearAdWords", [this](const Values&) { script_.erase("referrer"); });
}

void DesktopHost::SignIn(const std::string& provider) {
  const bool isDone = !Plays("sign-in", "failed");
  const std::string& chosen = script_["account"];
  const std::string id = chosen.empty() ? "desktop" : chosen;
  if (isDone) script_["sign-in"] = "done";
  Toast(isDone ? "Signed in as a test player." : "Signing in failed.");
  Answer("onLoginBindToken",
         SerializeUtil::ToJson(Json{{"isSuccess", isDone},
                                    {"type", provider},
                                    {"id", isDone ? id : ""},
                                    {"nick", isDone ? "Test player" : ""},
                                    {"icon", ""},
                                    {"sex", ""},
                                    {"mobile", ""},
                                    {"email", isDone ? id + "@example.com" : ""},
                                    {"firebase_token", isDone ? Sign(signInKey, provider + ":" + id) : ""}}));
}

void DesktopHost::AddPages() {
  Does("toast", [this](const Values& arguments) { Toast(Text(arguments)); });
  Does("copy", [this](const Values& arguments) {
    copyText(Text(arguments));
    Toast(Text(arguments, 1));
  });
  // A phone writes a mail to us with this text in it, if there is one.
  Does("feedback", [this](const Values& arguments) {
    if (const std::string text = Text(arguments); !text.empty()) copyText(text);
    Toast("A phone opens its mail here.");
  });
  Does("share", [this](const Values& arguments) {
    const Json content = ParseJson(Text(arguments));
    copyText(content.is_object() ? content.value("more", "") : "");
    Toast("The invitation is in the clipboard.");
    Answer("shareSuccess", "true");
  });
  Does("openWebPage", [this](const Values& arguments) { OpenPage(Text(arguments)); });
  Does("openAppInGooglePlayByPg", [this](const Values& arguments) { OpenStorePage(Text(arguments)); });

  const auto phoneOnly = [this](const char* method, const char* text) {
    Does(method, [this, text](const Values&) { Toast(text); });
  };
  phoneOnly("openAppInGooglePlay", "A phone opens the game's store page here.");
  phoneOnly("updateApp", "A phone opens the game's store page here.");
  phoneOnly("openApp", "A phone opens the other game here.");
  for (const auto& [method, partner] :
       {std::pair("openFyber", "Fyber"), {"openTayjor", "Tapjoy"}, {"openIronsource", "ironSource"}}) {
    Does(method, [this, partner](const Values&) { onShowOffers(partner); });
  }
}

std::string DesktopHost::ProveOffer(const std::string& id, int diamonds) const {
  return Sign(signInKey, fmt::format("offer:{}:{}:{}", uid_, id, diamonds));
}

void DesktopHost::Toast(const std::string& text) {
  LogUtil::Log("[DesktopHost]toast: {}", text);
  onToast(text);
}

void DesktopHost::OpenPage(const std::string& address) {
  const auto url = ParseUrl(address);
  if (!url || url->scheme != "https") return LogUtil::LogWarning("[DesktopHost]only https pages are opened");
  if (!openPage(address)) Toast("Nothing here can open this page.");
}

void DesktopHost::OpenStorePage(const std::string& package) {
  const auto isPartOfName = [](unsigned char c) { return std::isalnum(c) || c == '.' || c == '_'; };
  if (!std::all_of(package.begin(), package.end(), isPartOfName)) return;
  OpenPage("https://play.google.com/store/apps/details?id=" + package);
}

void DesktopHost::AddAdverts() {
  for (const char* method :
       {"showBannerAdView", "hideBannerAdView", "showCenterBannerAd", "hideCenterBannerAd"}) {
    Does(method, [](const Values&) {});
  }
  for (const char* method : {"preLoadInterstitialAd", "preLoadVideoAd"}) {
    Does(method, [this](const Values& arguments) { LoadAdvert(Text(arguments)); });
  }
  methods_["isPreLoadIntersititialAd"] = [this](const Values& arguments) {
    return IsAdvertLoaded(Text(arguments));
  };
  Does("showInterstitialAd", [this](const Values& arguments) {
    loaded_.erase(Text(arguments));
    TellRevenue("interstitial", Text(arguments));
    Answer("onInterstitialAdClose", Text(arguments));
  });
  methods_["isPreLoadVideoAdSuccess"] = [this](const Values& arguments) {
    return !Plays("video", "missing") && IsAdvertLoaded(Text(arguments));
  };
  Does("queryVideoReceipts", [](const Values&) {
    for (const Json& receipt : ReadKept(ReceiptsFile())) Answer("onVideoAdRewarded", receipt.dump());
  });
  Does("confirmVideoReceipt", [](const Values& arguments) {
    Json receipts = ReadKept(ReceiptsFile());
    receipts.erase(Text(arguments));
    WriteFile(ReceiptsFile(), receipts.dump());
  });
  Does("showVideoAd", [this](const Values& arguments) {
    view_ = std::get<int>(arguments.at(1));
    ShowVideo(Text(arguments));
  });
}

void DesktopHost::LoadAdvert(const std::string& placement) {
  constexpr double kSeconds = 1;
  loaded_.try_emplace(placement, Time::Get().realNow + kSeconds);
}

bool DesktopHost::IsAdvertLoaded(const std::string& placement) {
  if (Plays("adverts", "ready")) return true;
  const auto advert = loaded_.find(placement);
  if (advert == loaded_.end() || advert->second > Time::Get().realNow) return false;
  if (!Plays("adverts", "failing")) return true;
  loaded_.erase(advert);
  Answer("onVideoAdFaiToLoaded", placement);
  return false;
}

// As the networks tell what an advert has earned, in dollars.
void DesktopHost::TellRevenue(const char* type, const std::string& placement) {
  Answer("onAdEvent", SerializeUtil::ToJson(Json{{"sdk", "played"},
                                                 {"type", type},
                                                 {"id", placement},
                                                 {"name", placement},
                                                 {"event", "impression"},
                                                 {"revenue", 0.01}}));
}

void DesktopHost::ShowVideo(const std::string& placement) {
  placement_ = placement;
  loaded_.erase(placement);
  const auto scripted = script_.find("video");
  if (scripted != script_.end()) return EndVideo(scripted->second);
  if (!onShowVideo) return EndVideo("watched");
  Answer("onVideoAdOpen", placement_);
  onShowVideo(placement);
}

void DesktopHost::EndVideo(std::string_view course) {
  if (course != "watched" && course != "closed") return Answer("onVideoAdFaiToLoaded", placement_);
  TellRevenue("video", placement_);
  const bool isLate = Plays("receipt", "late");
  if (isLate) Answer("onVideoAdClosed", placement_);
  if (course == "watched") AddReceipt();
  if (!isLate) Answer("onVideoAdClosed", placement_);
}

// As the network that showed it would sign one. Kept, so that no end of the game can lose it.
void DesktopHost::AddReceipt() {
  const std::string id = fmt::format("{:08x}{:08x}", std::random_device()(), std::random_device()());
  Json receipts = ReadKept(ReceiptsFile());
  receipts[id] = {
      {"id", id}, {"proof", Sign(signInKey, fmt::format("video:{}:{}", uid_, id))}, {"view", view_}};
  WriteFile(ReceiptsFile(), receipts.dump());
  Answer("onVideoAdRewarded", receipts[id].dump());
  if (Plays("receipt", "twice")) Answer("onVideoAdRewarded", receipts[id].dump());
}

void DesktopHost::AddPurchases() {
  methods_["subscriptionOffer"] = [this](const Values&) -> Value {
    if (Plays("store", "silent")) return "";
    const std::string& price = script_["price"];
    return SerializeUtil::ToJson(Json{{"price", price.empty() ? "$4.99" : price}, {"period", "P1M"}});
  };
  Does("clickSubscribeBtn", [this](const Values& arguments) { Buy(Text(arguments)); });
  Does("clickInAppBtn", [this](const Values& arguments) { Buy(Text(arguments)); });
  Does("queryPurchaseHistory", [](const Values&) {
    for (const Json& purchase : ReadKept(PurchasesFile())) {
      if (purchase.value("until", std::int64_t{0}) > Now()) Answer("onHandlePurchase", purchase.dump());
    }
  });
}

void DesktopHost::AddStatistics() {
  for (const auto& [method, prefix] : {std::pair("onEvent", ""),
                                       {"onEventParam", ""},
                                       {"onEventValue", ""},
                                       {"onFBEvent", ""},
                                       {"logUserEvent", "player: "},
                                       {"logUserStatus", "player: "},
                                       {"onProfileSignIn", "profile: "},
                                       {"onLoginSuccess", "login: "},
                                       {"setPlayerLevel", "level: "},
                                       {"startLevel", "level begun: "},
                                       {"finishLevel", "level done: "},
                                       {"failLevel", "level failed: "},
                                       {"logAd", "advert: "}}) {
    Does(method, [this, prefix](const Values& values) {
      std::vector<std::string> texts;
      for (const Value& value : values) texts.push_back(Write(value));
      countEvent(prefix + fmt::format("{}", fmt::join(texts, " ")));
    });
  }
}

// Who has paid already gets the same record again.
void DesktopHost::Buy(const std::string& product) {
  if (Plays("purchase", "failed")) {
    Toast("The purchase failed.");
    return Answer("onHandlePurchase", "{}");
  }
  Json purchases = ReadKept(PurchasesFile());
  Json& purchase = purchases[product];
  if (!purchase.is_object() || purchase.value("until", std::int64_t{0}) <= Now()) {
    purchase = Sell(signInKey, product, Plays("purchase", "short") ? 60 : 30 * 86400);
    WriteFile(PurchasesFile(), purchases.dump());
    Toast("Bought in play: nothing was paid.");
  }
  if (!Plays("purchase", "interrupted")) Answer("onHandlePurchase", purchase.dump());
}

}  // namespace velomir
