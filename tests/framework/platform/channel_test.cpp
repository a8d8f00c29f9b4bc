/*
 * Tests the channel, the layer between the game and the phone's own functions, against a host that
 * records its calls. Calls go from the channel to the host by method name, and the host's
 * callbacks come back as dispatcher events. Listen notes chosen events as text, and Events steps
 * the engine before returning them. By changing the host's answers, the tests cover a full phone,
 * one that knows nothing, and a simulated one.
 */
#include "framework/platform/channel.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/frame/engine.h"
#include "framework/core/app.h"
#include "framework/core/dispatcher.h"
#include "framework/platform/device_const.h"
#include "framework/platform/vibration_helper.h"

namespace velomir {
namespace {

using testing::ElementsAre;

// Writes down what it is asked, and knows only what it is told.
struct RecordingHost : Host {
  std::map<std::string, Value> answers;
  std::vector<std::string> calls;
  Values arguments;

  // Notes the name even of a method it doesn't know, but keeps the arguments of the latest call
  // only. No result means an unknown method, whereas an empty Value means a known one that returns
  // nothing.
  std::optional<Value> Call(const std::string& method, const Values& values) override {
    calls.push_back(method);
    arguments = values;
    const auto found = answers.find(method);
    return found == answers.end() ? std::nullopt : std::optional(found->second);
  }
};

struct ChannelTest : testing::Test, Tracked {
  // The host is handed over to Host::Use in the constructor. This plain pointer stays usable only
  // as long as that host is installed.
  RecordingHost* host = new RecordingHost;
  std::vector<std::string> events;

  ChannelTest() {
    Host::Use(Owned<Host>(host));
    AppProjectInfo_Frame::Get().SDKApiPrefix = "velomir";
    AppProjectInfo_Frame::Get().PackageName = "com.velomir.cards";
  }
  // Writes an event as its number and its content, such as "206 Shop" or "100 no". The payload
  // must be a string or a bool, as anything else is read as a bool.
  void Listen(ChannelRawMsg event) {
    ChannelDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(event),
                                               {this, [this, event](const Payload& payload) {
                                                  const auto number = std::to_string(static_cast<int>(event));
                                                  const bool isText = payload.Is<std::string>();
                                                  events.push_back(number + " " +
                                                                   (isText ? *payload.Get<std::string>()
                                                                    : *payload.Get<bool>() ? "yes"
                                                                                           : "no"));
                                                }});
  }
  std::vector<std::string> Events() {
    Engine::Get().Step(0.1f);
    // The exchange empties the list, so each call returns only what came since the last one.
    return std::exchange(events, {});
  }
};

TEST_F(ChannelTest, CallsTheHostsMethodsByTheirNames) {
  host->answers = {{"velomir_debug", false},
                   {"velomir_sdk_int", 33},
                   {"velomir_pg", std::string("com.velomir.cards.dev")},
                   {"velomir_showCenterBannerAd", Host::Value()},
                   {"velomir_vibrate", Host::Value()}};
  Channel::Init();
  // Follows from the host answering false to velomir_debug.
  EXPECT_EQ(Channel::CurrType(), ChannelType::NetRelease);
  EXPECT_EQ(Channel::Current().sdk_int(), 33);
  // The package name from the project settings is what counts, not the different one that the host
  // gives.
  EXPECT_EQ(Channel::Current().pg(), "com.velomir.cards");
  // Forgets the calls made by Init, so that the list below holds only those of this test.
  host->calls.clear();
  // The host's name for a method is the prefix plus a name that can differ from the one here, in
  // this case without "View".
  Channel::Current().showCenterBannerAdView();
  Channel::Current().vibrate(40, 200);
  EXPECT_EQ(host->arguments, (Host::Values{std::int64_t{40}, 200}));
  EXPECT_EQ(Channel::Current().network(), "");  // the host doesn't know it
  EXPECT_THAT(host->calls, ElementsAre("velomir_showCenterBannerAd", "velomir_vibrate", "velomir_network"));
}

TEST_F(ChannelTest, GrantsNothingWithoutAHost) {
  Channel::Init();
  for (const auto event : {ChannelRawMsg::OnLoginBindToken, ChannelRawMsg::ShareSuccess,
                           ChannelRawMsg::OnVideoAdRewarded, ChannelRawMsg::OnVideoAdFaiToLoaded}) {
    Listen(event);
  }
  BaseChannel& channel = Channel::Current();
  EXPECT_FALSE(channel.isPreLoadVideoAdSuccess("Shop"));
  channel.showVideoAd("Shop", 0);
  channel.share("{}");
  // The video ad fails to load and no reward comes. The share reports through ShareSuccess too,
  // with false as its content.
  EXPECT_THAT(Events(), ElementsAre("203 Shop", "100 no"));
  channel.googleLogin();
  EXPECT_THAT(Events(), ElementsAre(testing::HasSubstr(R"("isSuccess":false)")));
}

TEST_F(ChannelTest, PlaysAPhoneInADevelopmentBuildThatHasNone) {
  // The simulated phone exists in development builds only, so there is nothing to test in others.
  if (!AppConst::IsDevelopmentBuild) GTEST_SKIP();
  Channel::Init(Owned<BaseChannel>(new BaseChannel));
  for (const auto event : {ChannelRawMsg::OnLoginBindToken, ChannelRawMsg::ShareSuccess,
                           ChannelRawMsg::OnVideoAdRewarded, ChannelRawMsg::OnInterstitialAdClose}) {
    Listen(event);
  }
  BaseChannel& phone = Channel::Current();
  EXPECT_EQ(phone.lang(), "en-US");
  EXPECT_TRUE(phone.isPreLoadVideoAdSuccess("Shop") && phone.isPreLoadIntersititialAd("End"));
  phone.showVideoAd("Shop", 0);
  phone.share("{}");
  phone.showInterstitialAd("End");
  // With the simulated phone the same requests succeed: a reward, a share with true, and a closed
  // interstitial.
  EXPECT_THAT(Events(), ElementsAre("206 Shop", "100 yes", "200 End"));
  phone.googleLogin();
  EXPECT_THAT(Events(), ElementsAre(testing::HasSubstr(R"("isSuccess":true)")));
  // The simulation answers by itself, without asking the host.
  EXPECT_THAT(host->calls, ElementsAre());
}

TEST_F(ChannelTest, TurnsTheHostsCallbacksIntoEvents) {
  Channel::Init();
  for (const auto event :
       {ChannelRawMsg::NetworkStatusChanged_True, ChannelRawMsg::NetworkStatusChanged_False,
        ChannelRawMsg::OnVideoAdRewarded, ChannelRawMsg::ShareSuccess}) {
    Listen(event);
  }
  // The status is understood with a capital or a small first letter, and an unknown word is
  // ignored.
  for (const char* status : {"True", "false", "perhaps"}) host->onAnswer("networkStatusChanged", status);
  host->onAnswer("onVideoAdRewarded", "Shop");
  // ShareSuccess is listened for, yet this callback brings no such event.
  host->onAnswer("shareSuccess", "");
  host->onAnswer("onFirebaseToken", "token");
  host->onAnswer("onSomethingNew", "");
  // The network may be back by the time that its loss is heard of.
  EXPECT_THAT(Events(), ElementsAre("101 yes", "102 yes", "206 Shop"));
}

TEST_F(ChannelTest, FailsOnPhonesWhoseFunctionsAreMissing) {
  // This channel asks for its methods without the prefix.
  host->answers = {{"init", Host::Value()}, {"debug", true}, {"rate", Host::Value()}};
  Channel::Init(Owned<BaseChannel>(new iOSChannel));
  Channel::Current().openAppInGooglePlay();
  // A missing function throws here, where the channel in the tests above gives an empty result.
  EXPECT_THROW(Channel::Current().lang(), std::logic_error);
  EXPECT_EQ(Channel::Current().getAdWords(), "");
}

TEST_F(ChannelTest, KnowsAnInstallationOnlyByARandomNumber) {
  Channel::Init();
  const std::string aid = Channel::Current().aid();
  EXPECT_EQ(aid.size(), 32u);
  // The same number serves as umid, so the two can't be told apart.
  EXPECT_EQ(Channel::Current().umid(), aid);
  host->calls.clear();
  // These come back empty without the host being asked at all.
  EXPECT_EQ(Channel::Current().imsi() + Channel::Current().idfa() + Channel::Current().ids(), "");
  EXPECT_THAT(host->calls, ElementsAre());
}

TEST_F(ChannelTest, ClaimsNothingAboutAPhoneThatTellsNothing) {
  Channel::Init();
  BaseChannel& phone = Channel::Current();
  // Every answer is missing, so texts are empty, numbers zero and flags false, and neither kind of
  // network is claimed.
  EXPECT_EQ(phone.dev_fac() + phone.dev_model() + phone.lang() + phone.os_ver(), "");
  EXPECT_EQ(phone.sdk_int(), 0);
  EXPECT_FALSE(phone.isRoot() || phone.isProxy() || phone.isVPN());
  EXPECT_FALSE(DeviceConst::IsLocalAreaNetwork() || DeviceConst::IsCarrierDataNetwork());
  // The answer changes after Init and still takes effect, so the network type is asked for again
  // instead of being kept.
  host->answers["velomir_network"] = std::string("4g");
  EXPECT_TRUE(DeviceConst::IsCarrierDataNetwork());
  host->answers["velomir_network"] = std::string("ethernet");
  EXPECT_TRUE(DeviceConst::IsLocalAreaNetwork());
  EXPECT_TRUE(DeviceConst::IsRunInMainThread());
  // The check has to run in the other thread, and join waits for it before the test ends.
  std::thread([] { EXPECT_FALSE(DeviceConst::IsRunInMainThread()); }).join();
}

TEST_F(ChannelTest, VibratesOnlyWhenThePlayerWantsIt) {
  Channel::Init();
  host->calls.clear();
  VibrationHelper::SetIsOpenVibration(false);
  VibrationHelper::PlayHaptic(VibrationHelper::Haptic::Success);
  // With vibration switched off, even the cancel doesn't reach the host.
  VibrationHelper::PlatformCancelVibrate();
  EXPECT_THAT(host->calls, ElementsAre());
  VibrationHelper::SetIsOpenVibration(true);
  VibrationHelper::HapticLv0();
  VibrationHelper::HapticLv2();
  // Two levels are played but one call arrives, so one of them doesn't vibrate.
  EXPECT_THAT(host->calls, ElementsAre("velomir_vibrate"));
}

}  // namespace
}  // namespace velomir
