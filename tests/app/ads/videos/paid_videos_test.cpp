#include "app/ads/videos/paid_videos.h"

#include "app/base/events/start.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "framework/core/date_time_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {
namespace {

struct PaidVideosTest : ScreenTest {
  PaidVideosTest() { videos.SetReward("WAND", {this, &PaidVideosTest::Pay}); }
  void Pay(const RewardOffer& detail) { paid += detail.watched + " "; }
  void OnEnd(bool isWatched) { ends += isWatched ? "watched " : "not "; }
  void Watch(const char* detail) {
    videos.Watch({.scene = "WAND", .watched = detail}, {this, &PaidVideosTest::OnEnd});
  }

  PaidVideos& videos = *PaidVideos::Instance();
  std::string paid, ends;
};

TEST_F(PaidVideosTest, PaysForWhatWasWatchedAndProvesIt) {
  for (const char* course : {"watched", "closed", "failed", "missing", "watched"}) {
    phone.Play("video=" + std::string(course));
    Watch(course);
    Pass(0.2f);
  }
  EXPECT_EQ(paid, "watched watched ");
  EXPECT_EQ(ends, "watched not not not watched ");
  EXPECT_EQ(prefs.todayVideo, 2);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_video_watched").size(), 2u);
}

// Whatever the phone says first, each receipt pays once: the offer that was started last.
TEST_F(PaidVideosTest, PaysForEachReceiptOnce) {
  phone.onShowVideo = {this, [] {}};
  const auto hear = [this](auto message, const char* text) {
    Raise(message, text);
    Pass(0.2f);
  };
  Watch("first");
  hear(ChannelRawMsg::OnVideoAdClosed, "");
  EXPECT_EQ(ends, "not ") << "the button is free again";
  Watch("second");
  hear(ChannelRawMsg::OnVideoAdFaiToLoaded, "");
  phone.Play("video=missing");
  Watch("none");
  hear(ChannelRawMsg::OnVideoAdRewarded, R"({"id": "a", "proof": "1"})");
  hear(ChannelRawMsg::OnVideoAdRewarded, R"({"id": "a", "proof": "1"})");
  EXPECT_EQ(paid, "second ");
  hear(ChannelRawMsg::OnVideoAdRewarded, R"({"id": "b", "proof": "1"})");
  EXPECT_EQ(paid, "second first ");
  hear(ChannelRawMsg::OnVideoAdRewarded, R"({"id": "c", "proof": "1"})");
  EXPECT_EQ(paid, "second first ");
  EXPECT_EQ(prefs.allVideo, 3) << "it counts without an offer, too";
}

// Its receipt may come when another one has been started.
TEST_F(PaidVideosTest, PaysForTheVideoThatTheReceiptNames) {
  phone.onShowVideo = {this, [] {}};
  AppGlobal::Get().IsGameStart = false;
  Watch("watched");
  phone.EndVideo("watched");
  Pass(0.2f);
  AppGlobal::Get().IsGameStart = true;
  Watch("begun");
  Raise(CtrlMsg::Game_Start);
  Pass(0.2f);
  EXPECT_EQ(paid, "watched ");
  phone.EndVideo("closed");
  Pass(0.2f);
  EXPECT_EQ(ends, "not not ") << "whoever waits for the other one hears how that has ended";
}

// The server's day may end in the player's afternoon.
TEST_F(PaidVideosTest, CountForTheTaskOfThePlayersOwnDay) {
  setenv("TZ", "America/New_York", 1);
  phone.onShowVideo = {this, [] {}};
  const std::int64_t midnight = DateTimeMgr::GetServerNextDay();
  DateTimeMgr::SetServerCurrTimestamp(midnight - 10);
  Watch("late");
  DateTimeMgr::SetServerCurrTimestamp(midnight + 10);
  phone.EndVideo("watched");
  Pass(0.2f);
  EXPECT_EQ(prefs.todayVideo, 0);
  EXPECT_EQ(prefs.daily["Watch_N_videos"], 1);
}

// However long the player was away: the phone has kept it.
TEST_F(PaidVideosTest, PaysAtTheNextStartAndForgetsWhatWasNeverWatched) {
  phone.onShowVideo = {this, [] {}};
  Watch("closed");
  Watch("watched");
  AppGlobal::Get().IsGameStart = false;
  phone.EndVideo("watched");
  Pass(0.2f);
  DateTimeMgr::SetServerCurrTimestamp(DateTimeMgr::GetServerCurrTimestamp() + 5 * 86400);
  AppGlobal::Get().IsGameStart = true;
  Raise(CtrlMsg::Game_Start);
  Pass(0.2f);
  EXPECT_EQ(paid, "watched ");
  EXPECT_EQ(prefs.promises.size(), 1u);
  Watch("next");
  EXPECT_EQ(prefs.promises.size(), 1u);
  EXPECT_EQ(prefs.promises.front().watched, "next");
}

// What offered it must be free again.
TEST_F(PaidVideosTest, GoesOnWhenThePhoneNeverTellsTheEnd) {
  phone.onShowVideo = {this, [] {}};
  Watch("silent");
  Pass(4);
  Raise(MainThreadMsg::App_Pause_False, false);
  Pass(1.9f);
  EXPECT_EQ(ends, "");
  Pass(0.2f);
  EXPECT_EQ(ends, "not ");
  Watch("next");
  Pass(3);
  EXPECT_EQ(ends, "not ") << "that was another video";
  phone.EndVideo("watched");
  Pass(0.2f);
  EXPECT_EQ(ends, "not watched ");
}

// The phone tells a receipt again until the game has it.
TEST_F(PaidVideosTest, PaysOnceWhenTheGameEndsDuringTheVideo) {
  AppGlobal::Get().IsGameStart = false;  // nobody hears how it ends
  Watch("late");
  Pass(0.2f);
  EXPECT_EQ(paid, "");
  AppGlobal::Get().IsGameStart = true;
  for (int start = 0; start < 2; ++start) {
    Raise(CtrlMsg::Game_Start);
    Pass(0.2f);
    EXPECT_EQ(paid, "late ");
  }
}

}  // namespace
}  // namespace velomir
