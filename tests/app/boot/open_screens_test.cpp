#include <gtest/gtest.h>

#include <map>
#include <set>

#include "app/cashout/redeem_offer.h"
#include "app/game/table/game_play_define.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/protocol/login.h"
#include "app/session/info_model.h"
#include "app/session/promises.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/scene/world.h"
#include "engine/ui/parts.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "screens/C505_tips.h"
#include "support/noon.h"

namespace velomir {
namespace {

// What a player reads and can press.
void Describe(const UiGroup& group, std::string& all) {
  for (int i = 0; i < group.GetPartCount(); ++i) {
    const UiObject& part = group.GetPart(i);
    if (!part.IsShown()) continue;
    std::string line;
    if (const auto* text = dynamic_cast<const UiText*>(&part)) line = text->GetText();
    if (const auto* loader = dynamic_cast<const UiLoader*>(&part)) line = loader->GetUrl();
    if (const auto* bar = dynamic_cast<const UiProgress*>(&part))
      line = fmt::format("{:.2f}", bar->GetValue());
    if (const auto* button = dynamic_cast<const UiButton*>(&part))
      line = button->IsEnabled() ? "[on]" : "[off]";
    if (!line.empty()) all += part.name + ": " + line + "\n";
    if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) Describe(*inner, all);
  }
}

// Whoever reads a tip sees what to press next.
void ExpectMainButtonsBelow(const UiObject& tip, const UiGroup& group) {
  for (int i = 0; i < group.GetPartCount(); ++i) {
    const UiObject& part = group.GetPart(i);
    if (!part.IsShown()) continue;
    const auto* component = dynamic_cast<const UiComponent*>(&part);
    if (component && component->GetAddress() == "ui://common/primary") {
      EXPECT_GT(part.GetDisplayRect().y, tip.GetDisplayRect().Bottom()) << part.name;
    }
    if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) ExpectMainButtonsBelow(tip, *inner);
  }
}

// They tell of one moment, or ask about it, and say the same until they go.
const std::set<std::string> kMoments = {
    "AffirmUI", "AssistAppConsole", "BroadcastUI", "CommonCongratulationUI", "CongratulateUI",
    "GameLoadingUI", "GPCardCongratulationUI", "InterstitialUI", "LoadingUI", "PlayedOffers", "PlayedPhone",
    "RaffleRewardPopUI", "ReconnectUI", "RewardTransitionUI", "SpinExtraUI", "TicketBannerUI", "TipsUI",
    "UpdataUI", "AdLoadingPrefab", "PpCardRedeemWaitPrefab", "TestInterstitialAdPrefab",
    // What these show is that of their opening, whatever comes.
    "GameRecordUI", "GameSettleUI", "LotteryRankUI", "RankUI", "StatisticsUI",
    // The table, which only a new start opens anew.
    "GamePlayUI"};

// What the others are opened with, if they need anything.
const std::map<std::string, Payload> kArguments = {
    {"DiamondRewardUI", DiamondRewardType::combo},
    {"PPCardUI", RewardOffer{.name = "cash"}},
    {"RedeemLoginUI", RedeemOffer{.provider = "Amazon", .price = 60'000, .activeDays = 1}},
    {"PpCardConfirmInfoPrefab", 1},
    {"PpCardTaskPrefab", 1},
    {"PpCardTipsPrefab", 1}};

class OpenScreensTest : public testing::Test {
 protected:
  OpenScreensTest() { Clock::HoldStill(kNoon * 1000); }
  ~OpenScreensTest() override { Clock::Release(); }

  // Answers come in order: when the server has answered this, it has answered all that was asked before.
  void Settle() {
    struct Ear : Module {
      Ear() { ListenMessage(&Ear::Hear); }
      void Hear(const S2C_heartbeat&) { hasHeard = true; }
      bool hasHeard = false;
    };
    for (int i = 0; i < 2; ++i) {  // answers may lead to further questions
      const Owned<Ear> ear(new Ear);
      WSNetMgr::Instance()->Send(C2S_heartbeat());
      ASSERT_TRUE(game_.PlayUntil([&] { return ear->hasHeard; }));
    }
    game_.Play(1.1f);
  }

  // Who was away comes back.
  void ComeBackAfter(int seconds) {
    World::Get().TellFocus(false);
    server_.Do([=](server::Game& game) { game.clock.shift += seconds; });
    Clock::Advance(seconds);
    World::Get().TellFocus(true);
    WSNetMgr::Instance()->Close();
    ASSERT_TRUE(game_.PlayUntil([] { return !AppGlobal::Get().IsLoginSucceed; }));
    ASSERT_TRUE(game_.PlayUntil([] { return AppGlobal::Get().IsLoginSucceed; }));
    Settle();
  }

  // The next screen opens with nothing to spend.
  void TakeAll() {
    server_.Do([](server::Game& game) {
      game.database.Run("UPDATE players SET credit = 0, usd = 0, pp = 0");
      game.database.Run("DELETE FROM days");
    });
    Basic& basic = Find<InfoModel>()->GetBasic();
    basic.credit = 0;
    basic.USD = 0;
    basic.SPEC_COIN->PP = 0;
    Find<InfoModel>()->GetPersonal().free_active_days = 0;
  }

  // It is tomorrow, and other phones and friends have earned this and that.
  void ChangeTheWorld() {
    server_.Do([](server::Game& game) {
      game.database.Run("UPDATE players SET credit = credit + 70000, usd = usd + 20000, pp = pp + 5000");
      game.database.Run(
          "INSERT INTO days (player, day, videos, needed) SELECT id, 20000, 20, 10 FROM players");
    });
    ComeBackAfter(86'400);
  }

  static void Close(const std::string& name) {
    if (BaseUI* ui = UIMgr::Instance()->GetDynamicUI(name)) ui->CloseAtOnce();
  }

  static std::string Read(const std::string& name) {
    std::string all;
    const BaseUI* ui = UIMgr::Instance()->GetDynamicUI(name);
    if (!ui) return "closed";
    Describe(*ui->baseUI, all);
    return all;
  }

  void Check(const std::string& name, const std::function<void(const Payload&)>& openWith) {
    if (kMoments.contains(name)) return;
    SCOPED_TRACE(name);
    TakeAll();
    const auto found = kArguments.find(name);
    const auto open = [&] {
      Random::Seed(1);  // some draw what they offer
      openWith(found == kArguments.end() ? Payload() : found->second);
    };
    open();
    if (!IsOpen(name.c_str())) {
      ADD_FAILURE() << "doesn't open: tell this test what it needs";
      return;
    }
    Settle();
    App::ShowTipsUI("The server hasn't answered yet. What you get is kept until it does.");
    ExpectMainButtonsBelow(*Shown<TipsComponent>("TipsUI").plate,
                           *UIMgr::Instance()->GetDynamicUI(name)->baseUI);
    ChangeTheWorld();
    const std::string said = Read(name);
    const std::int64_t now = DateTimeMgr::GetServerCurrTimestamp();
    Close(name);
    open();
    Settle();
    DateTimeMgr::SetServerCurrTimestamp(now);  // the server's clock has gone on
    game_.Play(1.1f);
    EXPECT_EQ(said, Read(name));
    Close(name);
    Close("OfflineUI");  // it greets who comes back
  }

  PlayedServer server_;
  PlayedGame game_{server_.Url()};
};

TEST_F(OpenScreensTest, SayWhatTheyWouldSayIfTheyWereOpenedAnew) {
  game_.Start();
  ASSERT_TRUE(game_.PlayUntilStarted());
  ASSERT_TRUE(game_.TellAge());
  game_.CloseGreetings();
  ComeBackAfter(3600);
  Close("OfflineUI");
  PreferencesMgr::Instance()->magicCount = 0;
  Promises::Make({.isCash = true, .amount = 0.05, .name = "cash", .source = RoundOffer::promisedCash});
  for (BaseUICtrl* ctrl : ModuleMgr::Instance()->GetUICtrls()) {
    Check(ctrl->ctrlName.substr(0, ctrl->ctrlName.size() - 4),
          [&](const Payload& arguments) { ctrl->OpenUI(arguments); });
  }
  for (const std::string& path : QmUIToolCtrl::Instance()->GetPaths()) {
    const std::string name = path.substr(path.rfind('/') + 1);
    Check(name == "GiftBalancePrefab" ? "GiftWalletUI" : name,
          [&](const Payload& arguments) { QmUIToolCtrl::Instance()->OpenPage(path, {}, arguments); });
  }
}

}  // namespace
}  // namespace velomir
