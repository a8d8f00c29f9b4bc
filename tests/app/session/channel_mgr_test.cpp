#include "app/session/channel_mgr.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "app/base/events/dialogs.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/game_loading_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "app/session/qm_global_ctrl.h"
#include "app/support/screen_test.h"
#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "engine/host/desktop_host.h"
#include "framework/core/module_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

using testing::ElementsAre;

// The desktop's phone, which also writes down what the statistics are told.
struct CountingHost : DesktopHost {
  std::vector<std::string> events;
  std::string shared;
  std::vector<std::string> videoPlaces;
  bool isBroken = false;  // it shows no videos and says nothing about it

  std::optional<Value> Call(const std::string& method, const Values& arguments) override {
    if (method == "velomir_onEventValue") {
      events.push_back(std::get<std::string>(arguments[0]) + " " +
                       std::to_string(std::get<int>(arguments[1])));
    }
    if (method == "velomir_showVideoAd") videoPlaces.push_back(std::get<std::string>(arguments[0]));
    if (method == "velomir_showVideoAd" && isBroken) return Value();
    if (method == "velomir_share") shared = std::get<std::string>(arguments[0]);
    return DesktopHost::Call(method, arguments);
  }
};

struct ChannelMgrTest : ScreenTest {
  CountingHost* host = static_cast<CountingHost*>(&phone);
  std::vector<bool> answers;
  ChannelMgr& channel = *ChannelMgr::Instance();

  ChannelMgrTest() : ScreenTest(Owned<DesktopHost>(new CountingHost)) {}
  void ShowVideo() { channel.ShowRewardVideo({this, &ChannelMgrTest::OnAnswer}, "UNDO"); }
  void OnAnswer(bool isDone) { answers.push_back(isDone); }
  std::vector<bool> Answers() {
    Pass(0.2f);
    return std::exchange(answers, {});
  }
};

TEST_F(ChannelMgrTest, AnswersEachVideoOnceAndSaysWhenThereIsNone) {
  int tips = 0;
  AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::UI_ShowTipsUI),
                                         {this, [&](const Payload&) { ++tips; }});
  struct Case {
    const char* course;
    bool isRewarded;
    int tips;
  };
  for (const Case& video :
       {Case{"watched", true, 0}, {"closed", false, 1}, {"failed", false, 1}, {"missing", false, 1}}) {
    host->Play(std::string("video=") + video.course);
    ShowVideo();
    EXPECT_THAT(Answers(), ElementsAre(video.isRewarded)) << video.course;
    EXPECT_EQ(std::exchange(tips, 0), video.tips) << video.course;
  }
}

TEST_F(ChannelMgrTest, AnswersWhenNoVideoOpens) {
  Add<GameLoadingUICtrl>();
  host->isBroken = true;
  ShowVideo();
  Pass(4.5f);
  EXPECT_TRUE(answers.empty());
  Pass(1);
  EXPECT_THAT(answers, ElementsAre(false));
}

TEST_F(ChannelMgrTest, HoldsTheMusicWhileAVideoPlays) {
  AudioMgr& audio = *AudioMgr::Instance();
  const AudioSource& music = *audio.GetObject().Get<AudioSource>();
  audio.SetOpenBGM(true);
  audio.PlayBGM("bgm_MainScene");
  host->onShowVideo = {this, [](const std::string&) {}};
  for (const char* course : {"watched", "closed", "failed"}) {
    ShowVideo();
    Pass(0.2f);
    EXPECT_FALSE(music.IsPlaying()) << course;
    host->EndVideo(course);
    Pass(0.2f);
    EXPECT_TRUE(music.IsPlaying()) << course;
  }
}

TEST_F(ChannelMgrTest, TakesBackWhatWasSaidOfTheVideoBefore) {
  Add<TipsUICtrl>();
  host->Play("video=closed");
  ShowVideo();
  Answers();
  EXPECT_TRUE(IsOpen("TipsUI"));
  host->Play("video=watched");
  ShowVideo();
  Answers();
  EXPECT_FALSE(IsOpen("TipsUI"));
  host->Play("video=closed");
  ShowVideo();
  Answers();
  EXPECT_TRUE(IsOpen("TipsUI"));
  Raise(ChannelRawMsg::OnVideoAdRewarded, "");
  Answers();
  EXPECT_FALSE(IsOpen("TipsUI")) << "it was proved late";
  for (const auto& [course, text] :
       {std::pair{"closed", "Video_Not_Watched"}, {"missing", "Video_Not_Ready"}}) {
    host->Play(std::string("video=") + course);
    ShowVideo();
    Answers();
    EXPECT_EQ(Shown<TipsComponent>("TipsUI").text->GetText(), GetText(text)) << "at once";
  }
}

TEST_F(ChannelMgrTest, TellsWhoeverLosesTheVideoToAnotherOne) {
  host->Play("video=watched");
  ShowVideo();
  ShowVideo();
  EXPECT_THAT(Answers(), ElementsAre(false, true));
}

TEST_F(ChannelMgrTest, ShowsVideosAtThePlaceForRewardsOnceItIsInUse) {
  ShowVideo();
  Answers();
  channel.UseIndexRewardPlacement();
  Pass(0.2f);
  ShowVideo();
  EXPECT_THAT(host->videoPlaces, ElementsAre("RewardVideo_fs_mediation", "INDEX_REWARD"));
}

TEST_F(ChannelMgrTest, ShowsInterstitialsWithinTheirLimits) {
  Clock::HoldStill();
  const CommonVOStatic& limits = CommonVOStatic::Get();
  Basic& basic = Find<InfoModel>()->GetBasic();
  const auto tryOnce = [this] {
    ChannelMgr::Instance()->TryPlayInterstitial({this, &ChannelMgrTest::OnAnswer});
    return Answers();
  };
  EXPECT_THAT(tryOnce(), ElementsAre(false));
  basic.IDP = 100;
  EXPECT_THAT(tryOnce(), ElementsAre(false)) << "before the day's first round";
  PreferencesMgr::Instance()->gamesToday = 1;
  EXPECT_THAT(tryOnce(), ElementsAre(true));
  EXPECT_THAT(tryOnce(), ElementsAre(false)) << "so soon after the last one";
  Clock::Advance(limits.InterstitialCoolTime);
  EXPECT_THAT(tryOnce(), ElementsAre(false)) << "the last second of the pause";
  Clock::Advance(1);
  PlayerGameData::Instance()->roundMoves = 1;
  EXPECT_THAT(tryOnce(), ElementsAre(false)) << "in a round";
  PlayerGameData::Instance()->roundMoves = 0;
  basic.IAP_items = {{.id = "vip", .expire_time = 2'000'000'000}};
  EXPECT_THAT(tryOnce(), ElementsAre(false)) << "subscribers see none";
  basic.IAP_items.clear();
  for (int shown = 1; shown < limits.InterstitialLimit; ++shown) {
    EXPECT_THAT(tryOnce(), ElementsAre(true));
    Clock::Advance(limits.InterstitialCoolTime + 1);
  }
  EXPECT_THAT(tryOnce(), ElementsAre(false)) << "the day's number";
  const int shown = PreferencesMgr::Instance()->interstitialLimit;
  for (int again = 0; again < 2; ++again) channel.OtherInterstital();
  EXPECT_EQ(PreferencesMgr::Instance()->interstitialLimit, shown + 1) << "this one asks for the pause alone";
  Clock::Release();
}

TEST_F(ChannelMgrTest, TellsFriendsWhatTheyGet) {
  Conf& conf = Find<LoginModel>()->loginData.emplace().conf.emplace();
  conf.invite = {.credit = 5000, .invited_credit = 2000};
  conf.share_links = {.more = "https://velomir.example/i/"};
  channel.ShareReferralCode("Ann1", false);
  EXPECT_EQ(ParseJson(host->shared)["more"],
            GetText("Share", "Ann1", 2000) + "https://velomir.example/i/Ann1");
}

TEST_F(ChannelMgrTest, ReportsTimesWithinTheirLimit) {
  Clock::HoldStill();
  for (const int seconds : {2, 3}) {
    channel.StartEventTimer("loading_time");
    Clock::Advance(seconds);
    channel.EndEventTimer("loading_time", 2000, true);
    channel.EndEventTimer("loading_time", 2000, true);
  }
  Clock::Release();
  EXPECT_THAT(host->events, ElementsAre("loading_time 2000"));
}

}  // namespace
}  // namespace velomir
