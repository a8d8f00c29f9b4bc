#include "app/ads/videos/paid_videos.h"

#include "app/base/events/start.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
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

TEST_F(PaidVideosTest, PaysOnceForADoubleTap) {
  phone.Play("video=watched");
  Watch("first");
  Watch("second");
  Pass(0.2f);
  EXPECT_EQ(paid, "second ");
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
