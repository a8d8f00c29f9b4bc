#include <gtest/gtest.h>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/invite.h"
#include "app/config/text.h"
#include "app/rewards/friends/invite_data_accessor.h"
#include "app/session/ads_const.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "screens/C501_invite.h"
#include "screens/C502_wakeUp.h"
#include "screens/C505_tips.h"

namespace velomir {
namespace {

struct TwoPlayersTest : testing::Test {
  PlayedServer server;
  PlayedGame game{server.Url()};

  void Start() {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
  }
  void TakeOtherPhone() {
    game.TakeOtherPhone();
    Start();
  }
  bool PlayUntilCredit(int credit) {
    return game.PlayUntil(
        [&] { return Outbox::Instance()->IsSettled() && CreditService::Instance()->GetCredit() == credit; });
  }
  void WatchVideo() {
    const int before = PreferencesMgr::Instance()->allVideo;
    PaidVideos::Instance()->Watch({QMAdConst::UNDO});
    ASSERT_TRUE(game.PlayUntil(
        [&] { return PreferencesMgr::Instance()->allVideo > before && Outbox::Instance()->IsSettled(); }));
  }
};

TEST_F(TwoPlayersTest, InviteEachOtherAndAreBothPaid) {
  Start();
  const std::string code = InviteDataAccessor::GetInviteCode();

  TakeOtherPhone();
  Raise(UICtrlMsg::C_OpenReferralCodeUI);
  Shown<ReferralCodePopCom>("ReferralCodeUI").field_code->input->SetText(code);
  Click(*Shown<ReferralCodePopCom>("ReferralCodeUI").btn_inviteGo);
  ASSERT_TRUE(PlayUntilCredit(2000));
  ASSERT_TRUE(game.PlayUntil([] { return !IsOpen("ReferralCodeUI"); }));
  for (int day = 0; day < 3; ++day) {
    WatchVideo();
    game.Kill();
    server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds; });
    Start();
  }
  // What the friend's videos earned.
  server.Do([](server::Game& game) {
    game.database.Run("UPDATE players SET earned = earned + 5700 WHERE id = 2");
  });

  TakeOtherPhone();
  EXPECT_EQ(CreditService::Instance()->GetCredit(), 5000);
  Raise(UICtrlMsg::C_OpenInviteUI);
  const auto& friends = *Shown<InviteCom>("InviteUI").list_friends;
  ASSERT_TRUE(game.PlayUntil([&] { return friends.GetCount() == 1; }));
  EXPECT_EQ(dynamic_cast<FriendRowCom&>(*friends.GetRow(0)).status->GetText(), GetText("Friend_Paid"));

  Raise(UICtrlMsg::C_OpenWakeUpUI);
  const auto& wakeUp = Shown<WakeUpBinding>("WakeUpUI");
  ASSERT_TRUE(game.PlayUntil([&] { return wakeUp.btn_free->GetText() == GetText("Wake_Up_Get", 57); }));
  Click(*wakeUp.btn_free);
  EXPECT_TRUE(PlayUntilCredit(5057));
}

TEST_F(TwoPlayersTest, AFriendWhoWasWokenReadsItAtTheNextStart) {
  Start();
  game.Kill();
  server.Do([](server::Game& game) {
    game.database.Run(
        "INSERT INTO reminders VALUES (1, 'woken', 'Solitaire', 'Ann has missed you.', 0, 0, 0)");
  });
  Start();
  EXPECT_TRUE(game.PlayUntil([] {
    return IsOpen("TipsUI") && Shown<TipsComponent>("TipsUI").text->GetText() == "Ann has missed you.";
  }));
}

}  // namespace
}  // namespace velomir
