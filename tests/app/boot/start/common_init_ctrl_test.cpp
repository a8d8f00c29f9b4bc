#include "app/boot/start/common_init_ctrl.h"

#include <gmock/gmock.h>

#include "app/base/common_const.h"
#include "app/base/events/invite.h"
#include "app/base/events/raffle.h"
#include "app/base/events/start.h"
#include "app/game/table/table_player.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/session/doors.h"
#include "app/session/info_model.h"
#include "app/session/login_model.h"
#include "app/session/player_game_data.h"
#include "app/session/preferences_mgr.h"
#include "app/support/screen_test.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A player with both greetings to come: the question for a friend's code, and the raffle.
class CommonInitCtrlTest : public ScreenTest {
 protected:
  CommonInitCtrlTest() : info_(Find<InfoModel>()->Info) { Add<CommonInitCtrl>(); }

  void Start() {
    Raise(CtrlMsg::GameStartProcess);
    Pass(0.5f);
  }
  void AnswerRaffle() { Answer(CtrlMsg::OpenRaffle, {this, &CommonInitCtrlTest::OnRaffle}); }
  void AnswerReferralCode() { Answer(CtrlMsg::OpenReferralCode, {this, &CommonInitCtrlTest::OnCode}); }

  TablePlayer player_;
  S2C_info_data& info_;
  std::vector<std::string> opened_;

 private:
  static void Answer(CtrlEvent event, CtrlDispatcher::OnEvent popup) {
    CtrlDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(event), std::move(popup));
  }
  void OnRaffle() { opened_.push_back("raffle"); }
  void OnCode() { opened_.push_back("code"); }
};

TEST_F(CommonInitCtrlTest, OpensOnePopupAfterAnotherOnceTheCardsLie) {
  AnswerRaffle();
  AnswerReferralCode();
  Raise(CtrlMsg::GameStartProcess);
  Pass(0.5f);
  EXPECT_THAT(opened_, IsEmpty());
  ASSERT_TRUE(player_.Wait());
  Pass(0.5f);
  EXPECT_THAT(opened_, ElementsAre("code"));
  Pass(5);
  EXPECT_THAT(opened_, ElementsAre("code"));
  // It says twice that it closes.
  Raise(CtrlMsg::NextGameStartProcess);
  Raise(CtrlMsg::NextGameStartProcess);
  CommonConst::SetRewardAniStatus(true);
  Pass(2);
  EXPECT_THAT(opened_, ElementsAre("code")) << "its reward is on its way";
  CommonConst::SetRewardAniStatus(false);
  Pass(0.5f);
  EXPECT_THAT(opened_, ElementsAre("code", "raffle"));
  Raise(CtrlMsg::NextGameStartProcess);
  Pass(0.5f);
  EXPECT_THAT(opened_, ElementsAre("code", "raffle"));
}

TEST_F(CommonInitCtrlTest, LetsComeFirstWhatThePlayerHasSaidYesTo) {
  Add<AffirmUICtrl>();
  AnswerRaffle();
  ASSERT_TRUE(player_.Wait());
  const auto open = [this] {
    opened_.push_back("orders");
    App::ShowAffirmUI({});
  };
  App::ShowAffirmUI({.affirmFunc = {this, open}});
  Start();
  SayYes();
  Pass(1);
  EXPECT_THAT(opened_, ElementsAre("orders"));
  SayYes();
  Pass(1);
  EXPECT_THAT(opened_, ElementsAre("orders", "raffle"));
}

TEST_F(CommonInitCtrlTest, DisturbsNoRound) {
  AnswerRaffle();
  ASSERT_TRUE(player_.Wait());
  PlayerGameData::Instance()->roundMoves = 1;
  Raise(CtrlMsg::GameStartProcess);
  Pass(5);
  EXPECT_THAT(opened_, IsEmpty());
  PlayerGameData::Instance()->ResetRound();
  Pass(0.5f);
  EXPECT_THAT(opened_, ElementsAre("raffle"));
}

TEST_F(CommonInitCtrlTest, PassesOverPopupsThatNobodyOpensOrNeeds) {
  ASSERT_TRUE(player_.Wait());
  AnswerRaffle();
  Start();
  EXPECT_THAT(opened_, ElementsAre("raffle"));

  AnswerReferralCode();
  Doors::Add(CtrlMsg::OpenReferralCode, {[] { return false; }});
  Start();
  EXPECT_THAT(opened_, ElementsAre("raffle", "raffle"));
}

TEST_F(CommonInitCtrlTest, CountsInvitedFriendsAsTheMostThereWere) {
  info_.invite.emplace().history.resize(5);
  Raise(CtrlMsg::Game_Start);
  Raise(CtrlMsg::Module_InviteCountChange, 3);
  EXPECT_EQ(PreferencesMgr::Instance()->life["Invite_N_Friends"], 5);
}

}  // namespace
}  // namespace velomir
