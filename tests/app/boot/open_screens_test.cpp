#include <gtest/gtest.h>

#include "app/base/events/activities.h"
#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/check_in.h"
#include "app/base/events/invite.h"
#include "app/base/events/purchases.h"
#include "app/base/events/raffle.h"
#include "app/base/events/ranking.h"
#include "app/base/events/redeem.h"
#include "app/base/events/round.h"
#include "app/base/events/settings.h"
#include "app/base/events/spin.h"
#include "app/base/events/tasks.h"
#include "app/base/events/themes.h"
#include "app/cashout/cards/pp_card_balance_prefab.h"
#include "app/cashout/cards/pp_card_confirm_info_prefab.h"
#include "app/cashout/cards/pp_card_redeem_prefab.h"
#include "app/cashout/cards/pp_card_task_prefab.h"
#include "app/cashout/redeem/active_days_tip.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/info_model.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/base/clock.h"
#include "engine/ui/parts.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "support/noon.h"

namespace velomir {
namespace {

void OpenPage(const char* path) {
  QmUIToolCtrl::Instance()->OpenPage(path);
}

void ReadTexts(const UiGroup& group, std::vector<std::string>& texts) {
  for (int i = 0; i < group.GetPartCount(); ++i) {
    const UiObject& part = group.GetPart(i);
    if (!part.IsShown()) continue;
    if (const auto* text = dynamic_cast<const UiText*>(&part)) texts.push_back(text->GetText());
    if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) ReadTexts(*inner, texts);
  }
}

// Other phones and friends, videos and midnights change what is true while a screen is open.
TEST(OpenScreens, SayWithinASecondWhatTheyWouldSayWhenOpenedAnew) {
  const std::pair<const char*, void (*)()> screens[] = {
      {"GameSettleUI", [] { Raise(UICtrlMsg_Logic::Ctrl_ScoreOpen); }},
      {"GameRetryUI", [] { Raise(UICtrlMsg_Logic::Ctrl_FailOpen); }},
      {"CareerUI", [] { Raise(CtrlMsg::OpenSetting); }},
      {"RankUI", [] { Raise(UICtrlMsg_Logic::Ctrl_RankUI_Open); }},
      {"StatisticsUI", [] { Raise(UICtrlMsg_Logic::Ctrl_StatisticsOpen); }},
      {"ThemesUI", [] { Raise(UICtrlMsg_Logic::Ctrl_ThemesOpen); }},
      {"CheckInUI", [] { Raise(UICtrlMsg::C_OpenCheckInUI); }},
      {"InviteUI", [] { Raise(UICtrlMsg::C_OpenInviteUI); }},
      {"WakeUpUI", [] { Raise(UICtrlMsg::C_OpenWakeUpUI); }},
      {"LotteryRankUI", [] { Raise(UICtrlMsg::C_OpenLotteryRankUI); }},
      {"RedeemUI", [] { Raise(UICtrlMsg::C_OpenRedeemUI); }},
      {"GiftWalletUI", [] { Raise(UICtrlMsg::C_OpenGiftWalletUI); }},
      {"TaskAchievenmentUI", [] { Raise(UICtrlMsg::C_OpenTaskAchievementUI); }},
      {"GiftCardRedeemPrefab", [] { Raise(UICtrlMsg::C_OpenCashUI); }},
      {"RaffleUI", [] { Raise(UICtrlMsg::C_OpenRaffleUI); }},
      {"ActivityUI", [] { Raise(UICtrlMsg::ActivityUI_Open); }},
      {"SpinUI", [] { Raise(UICtrlMsg_Logic::Ctrl_SpinOpen); }},
      {"SubscribeUI", [] { Raise(UICtrlMsg_Logic::SubscribeUI_Open); }},
      {"RedeemLoginUI",
       [] {
         Raise(UICtrlMsg::C_OpenCashLoginUI,
               RedeemOffer{.provider = "Amazon", .price = 60000, .activeDays = 5});
       }},
      {"PpCardRedeemPrefab", [] { OpenPage(PpCardRedeemPrefab::kPath); }},
      {"PpCardTaskPrefab", [] { OpenPage(PpCardTaskPrefab::kPath); }},
      {"PpCardConfirmInfoPrefab", [] { OpenPage(PpCardConfirmInfoPrefab::kPath); }},
      {"PpCardBalancePrefab", [] { OpenPage(PpCardBalancePrefab::kPath); }},
      {"ActiveDaysTip", [] { OpenPage(ActiveDaysTip::kPath); }},
  };
  Clock::HoldStill(kNoon * 1000);
  auto server = std::make_unique<PlayedServer>();
  PlayedGame game(server->Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  ASSERT_TRUE(game.TellAge());
  game.CloseGreetings();
  server.reset();  // nobody says anything else
  const auto read = [&](const char* name) {
    std::vector<std::string> texts;
    ReadTexts(*UIMgr::Instance()->GetDynamicUI(name)->baseUI, texts);
    return texts;
  };
  for (const auto& [name, open] : screens) {
    SCOPED_TRACE(name);
    open();
    game.Play(1);
    ASSERT_TRUE(IsOpen(name));
    Basic& basic = Find<InfoModel>()->GetBasic();
    basic.credit += 70'000;
    basic.SPEC_COIN->PP += 0.05f;
    Find<InfoModel>()->GetPersonal().free_active_days += 9;
    DateTimeMgr::SetServerCurrTimestamp(DateTimeMgr::GetServerCurrTimestamp() + 86'400);
    Raise(ModelMsg::Database_UpdateCredit);
    game.Play(1.1f);
    ASSERT_TRUE(IsOpen(name));
    const auto texts = read(name);
    UIMgr::Instance()->GetDynamicUI(name)->CloseAtOnce();
    open();
    game.Play(1);
    EXPECT_EQ(texts, read(name));
    UIMgr::Instance()->GetDynamicUI(name)->CloseAtOnce();
  }
  Clock::Release();
}

}  // namespace
}  // namespace velomir
