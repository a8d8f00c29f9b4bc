#include "app/rewards/friends/invite_ui.h"

#include "app/base/events/invite.h"
#include "app/base/events/start.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/common_congratulation_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/rewards/friends/invite_prefab.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "app/rewards/friends/referral_code_ui.h"
#include "app/rewards/friends/wake_up_ui.h"
#include "app/session/credit_service.h"
#include "app/session/doors.h"
#include "app/session/info_ctrl.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"

namespace velomir {
namespace {

struct FriendsTest : ScreenTest {
  FriendsTest() {
    Add<QmUIToolCtrl>();
    Add<InfoCtrl>();
    Add<QmInviteCtrl>();
    Add<InviteUICtrl>();
    Add<ReferralCodeUICtrl>();
    Add<WakeUpUICtrl>();
    auto& login = Find<LoginModel>()->loginData.emplace();
    login.invite_code = "k7m2";
    login.conf.emplace().invite = ConfigInvite{.credit = 5000, .invited_credit = 2000};
    login.conf->share_links = ShareLinks{.more = "https://velomir.example/i/"};
    CtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(CtrlMsg::NextGameStartProcess),
                                            {this, [this] { ++handedBack; }});
  }

  int handedBack = 0;
};

TEST_F(FriendsTest, AnInvitationCopiesItselfAndShowsHowFarFriendsAre) {
  std::string copied;
  phone.copyText = [&](const std::string& text) { copied += text + " "; };
  Raise(UICtrlMsg::C_OpenInviteUI);
  Receive<S2C_info>(R"({"invite": {"count": 4, "credit": 5000, "history": [{"uid": "c", "time": 9}]},
      "rank_commision": [{"uid": "a", "nick": "Ann", "days": 1}, {"uid": "b", "days": 0},
                         {"uid": "c", "days": 3}, {"uid": "d", "days": 3}]})");
  const auto& invite = Shown<InviteCom>("InviteUI");
  Click(*invite.com_invitedStatus->btn_invitationCode->btn_copy);
  Click(*invite.com_invitedStatus->btn_invitationLink->btn_copy);
  EXPECT_EQ(copied, "k7m2 https://velomir.example/i/k7m2 ");
  EXPECT_EQ(invite.com_invitedStatus->text_diamondsNumber->GetText(), "5,000");

  std::string states;
  for (int i = 0; i < 3; ++i) {
    auto& row = dynamic_cast<FriendRowCom&>(*invite.list_friends->GetRow(i));
    states += row.status->GetText() + (row.days->GetPage() == FriendRowCom::Days::done ? "! " : " ");
  }
  EXPECT_EQ(states,
            GetText("Friend_Day", 1) + " " + GetText("Friend_Day", 0) + " " + GetText("Friend_Paid") + "! ");
  invite.list_friends->ScrollToRow(3, false);
  Pass(0.1f);
  EXPECT_EQ(dynamic_cast<FriendRowCom&>(*invite.list_friends->GetRow(3)).status->GetText(),
            GetText("Friend_Same_Phone"));
}

// Nobody who closed it is asked again, and the start goes on once each time.
TEST_F(FriendsTest, TheStartAsksForACodeOnceAfterTheFirstRounds) {
  const auto isDue = [] { return Doors::IsOpen(CtrlMsg::OpenReferralCode); };
  EXPECT_FALSE(isDue());
  prefs.statistic.playedCount = 2;
  ASSERT_TRUE(isDue());
  Raise(CtrlMsg::OpenReferralCode);
  EXPECT_EQ(handedBack, 0);
  Click(*Shown<ReferralCodePopCom>("ReferralCodeUI").btn_close);
  EXPECT_EQ(handedBack, 1);
  EXPECT_FALSE(isDue());
}

TEST_F(FriendsTest, AWrongCodeSaysSoAndARightOneCloses) {
  Raise(UICtrlMsg::C_OpenReferralCodeUI);
  auto& dialog = Shown<ReferralCodePopCom>("ReferralCodeUI");
  Click(*dialog.btn_inviteGo);
  EXPECT_EQ(dialog.field_code->state->GetPage(), InputFieldCom::State::wrong);
  EXPECT_TRUE(Outbox::Instance()->GetWaiting("C2S_invited").empty()) << "nothing to send";

  dialog.field_code->input->SetText("abc");
  dialog.field_code->input->onChange();
  EXPECT_EQ(dialog.field_code->state->GetPage(), InputFieldCom::State::plain) << "while it is mended";
  Click(*dialog.btn_inviteGo);
  EXPECT_EQ(dialog.field_code->state->GetPage(), InputFieldCom::State::plain);
  Receive<S2C_invited>("null", "No player has this code.");
  EXPECT_EQ(dialog.field_code->mistake->GetText(), "No player has this code.");
  Click(*dialog.btn_inviteGo);
  Receive<S2C_invited>(R"({"invited": 0})");
  EXPECT_EQ(dialog.field_code->state->GetPage(), InputFieldCom::State::wrong);
  Click(*dialog.btn_inviteGo);
  Receive<S2C_invited>(R"({"invited": 1, "credit": 2000})");
  Pass(1);
  EXPECT_FALSE(IsOpen("ReferralCodeUI"));
  EXPECT_EQ(handedBack, 1);
}

TEST_F(FriendsTest, AVideoPaysTheCommissionThatItsButtonNames) {
  Raise(UICtrlMsg::C_OpenWakeUpUI);
  auto& wakeUp = Shown<WakeUpBinding>("WakeUpUI");
  EXPECT_EQ(wakeUp.btn_free->IsEnabled(), false);
  Receive<S2C_info>(R"({"invite_wakeup": {"can_wakeup": true,
                            "summary": {"count": 3, "active": 1, "pending": 57, "total": 90}},
      "rank_commision": [{"nick": "Ann", "icon": "head/queen", "pending_commission": {"a": 50, "b": 7}}]})");
  EXPECT_TRUE(wakeUp.btn_free->IsEnabled());
  EXPECT_EQ(wakeUp.btn_free->GetText(), GetText("Wake_Up_Collect", 57));
  EXPECT_EQ(dynamic_cast<WakeUpFriendComponent&>(*wakeUp.list_friends->GetRow(0)).text_pending->GetText(),
            "+57");
  phone.Play("video=closed");
  Click(*wakeUp.btn_free);
  Pass(0.2f);
  EXPECT_TRUE(Outbox::Instance()->GetWaiting("C2S_invite_wakeup").empty());
  phone.Play("video=watched");
  Click(*wakeUp.btn_free);
  Pass(0.2f);
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_invite_wakeup").size(), 1u);
  EXPECT_FALSE(wakeUp.btn_free->IsEnabled()) << "a second video would bring nothing";
  const auto collects = Outbox::Instance()->GetWaiting("C2S_invite_wakeup_collect");
  ASSERT_EQ(collects.size(), 1u);
  EXPECT_NE(collects[0]->data.text.find("57"), std::string::npos);
  WatchCelebrations();
  Receive<S2C_invite_wakeup_collect>("null", "Nothing waits for you.");
  EXPECT_EQ(celebrated, 0);
}

TEST_F(FriendsTest, ThePayoutCountsFromTheOldBalanceToTheNewOne) {
  Add<CommonCongratulationUICtrl>();
  Find<InfoModel>()->GetBasic().credit = 100;
  Raise(UICtrlMsg::C_OpenWakeUpUI);
  Receive<S2C_info>(R"({"invite_wakeup": {"summary": {"count": 1, "active": 1, "pending": 57}}})");
  Click(*Shown<WakeUpBinding>("WakeUpUI").btn_free);
  Pass(0.2f);
  Receive<S2C_update_credit>(R"({"credit": 157})");
  Raise(UICtrlMsg::C_CloseWakeUpUI);  // that changes nothing
  Receive<S2C_invite_wakeup_collect>("null");
  const auto getShown = [] { return CreditService::Instance()->GetShown(RewardAniType::diamond); };
  EXPECT_EQ(getShown(), 100);
  const auto& pop = Shown<CongratulationComponent>("CommonCongratulationUI");
  EXPECT_EQ(pop.text_content->GetText(), GetText("Congratulation_Diamonds", 57));
  WatchCelebrations();
  Click(*pop.btn_get);
  EXPECT_EQ(celebrated, 57);
  EXPECT_EQ(getShown(), 157);
}

TEST_F(FriendsTest, TellsThatTheyAreWoken) {
  Add<TipsUICtrl>();
  Raise(UICtrlMsg::C_OpenWakeUpUI);
  Receive<S2C_info>(R"({"invite_wakeup": {"can_wakeup": true, "summary": {"count": 3, "active": 1}}})");
  Click(*Shown<WakeUpBinding>("WakeUpUI").btn_free);
  Pass(0.2f);
  EXPECT_FALSE(IsOpen("TipsUI")) << "the server hasn't heard of it";
  Receive<S2C_invite_wakeup>("{}");
  EXPECT_TRUE(IsOpen("TipsUI"));
}

TEST_F(FriendsTest, ThePageAsksForACodeUntilOneIsAccepted) {
  QmUIToolCtrl::Instance()->OpenPage(InvitePrefab::kPath);
  auto& page = Shown<InvitePageCom>("InvitePrefab");
  EXPECT_EQ(page.cont_code->GetPage(), InvitePageCom::Code::wanted);
  page.field_code->input->SetText("abc");
  Click(*page.btn_get);
  Receive<S2C_invited>(R"({"invited": 1, "credit": 2000})");
  EXPECT_EQ(page.cont_code->GetPage(), InvitePageCom::Code::entered);
}

}  // namespace
}  // namespace velomir
