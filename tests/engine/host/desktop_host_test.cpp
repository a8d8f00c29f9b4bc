#include "engine/host/desktop_host.h"

#include <gmock/gmock.h>

#include "engine/base/main_queue.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

using testing::ElementsAre;

struct DesktopHostTest : testing::Test, Tracked {
  Owned<DesktopHost> owned{new DesktopHost};
  DesktopHost& host = *owned;
  std::vector<std::string> answers;

  DesktopHostTest() {
    Host::Use(std::move(owned));
    host.onAnswer = {this, [this](const std::string& name, const std::string&) { answers.push_back(name); }};
  }
  std::vector<std::string> Call(const std::string& method, std::string argument = "") {
    EXPECT_TRUE(host.Call(method, {std::move(argument), 0})) << method;
    MainQueue::Run();
    return std::exchange(answers, {});
  }
};

TEST_F(DesktopHostTest, PlaysVideosAsItsScriptSays) {
  host.Play("video=watched");
  EXPECT_THAT(Call("velomir_showVideoAd"), ElementsAre("onAdEvent", "onVideoAdRewarded", "onVideoAdClosed"));
  host.Play("video=closed");
  EXPECT_THAT(Call("velomir_showVideoAd"), ElementsAre("onAdEvent", "onVideoAdClosed"));
  host.Play("video=failed");
  EXPECT_THAT(Call("velomir_showVideoAd"), ElementsAre("onVideoAdFaiToLoaded"));
}

TEST_F(DesktopHostTest, LetsThePlayerWatchAVideoWhenThereIsAView) {
  std::string shown;
  host.onShowVideo = {this, [&](const std::string& placement) { shown = placement; }};
  EXPECT_THAT(Call("showVideoAd", "Shop"), ElementsAre("onVideoAdOpen"));
  EXPECT_EQ(shown, "Shop");
  host.EndVideo("watched");
  MainQueue::Run();
  EXPECT_THAT(answers, ElementsAre("onAdEvent", "onVideoAdRewarded", "onVideoAdClosed"));
}

TEST_F(DesktopHostTest, StaysTheSamePhoneWhenTheGameIsInstalledAnew) {
  const auto name = [&] { return std::get<std::string>(*host.Call("aid", {})); };
  const std::string first = name();
  EXPECT_EQ(first.size(), 32u);
  std::filesystem::remove_all(DataFolder());
  EXPECT_EQ(name(), first);
}

TEST_F(DesktopHostTest, TellsWhenTheNetworkGoes) {
  host.Play("network=off");
  MainQueue::Run();
  EXPECT_THAT(answers, ElementsAre("networkStatusChanged"));
  EXPECT_EQ(host.Call("isNetworkAvailable", {}), Host::Value(false));
}

TEST_F(DesktopHostTest, OpensNothingButSecurePages) {
  std::vector<std::string> opened, toasts;
  host.onToast =
      Callback<const std::string&>::Detached([&](const std::string& text) { toasts.push_back(text); });
  host.openPage = [&](const std::string& url) {
    opened.push_back(url);
    return url != "https://a.example/?q=$(ls)";
  };
  for (const char* url : {"file:///etc/passwd", "http://a.example", "javascript:alert(1)", "--help",
                          "https://a b", "https://a.example/?q=$(ls)"}) {
    Call("openWebPage", url);
  }
  Call("openAppInGooglePlayByPg", "com.example.game");
  Call("openAppInGooglePlayByPg", "x&url=y");
  EXPECT_THAT(opened, ElementsAre("https://a.example/?q=$(ls)",
                                  "https://play.google.com/store/apps/details?id=com.example.game"));
  EXPECT_THAT(toasts, ElementsAre("Nothing here can open this page."));
}

}  // namespace
}  // namespace velomir
