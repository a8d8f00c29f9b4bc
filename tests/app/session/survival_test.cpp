#include <gtest/gtest.h>

#include <chrono>
#include <future>
#include <random>
#include <thread>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/themes.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/activity_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"
#include "app/game/props/diamond_output.h"
#include "app/game/table/round_offers.h"
#include "app/game/themes/themes_ui.h"
#include "app/protocol/activity.h"
#include "app/protocol/device.h"
#include "app/rewards/offline/offline_model.h"
#include "app/rewards/spin/spin_model.h"
#include "app/session/ads_const.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/task_progress_data.h"
#include "app/support/played_game.h"
#include "engine/host/desktop_host.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "places/places.h"
#include "server/files.h"
#include "support/bad_network.h"

namespace velomir {
namespace {

using std::chrono::steady_clock;

constexpr const char* kCounter = "Get_N_Gift_Box_Reward";

template<class Row>
const Row& RowOf(int index) {
  return *BaseVOModel<Row>::Instance()->GetVOByIndex(index);
}

// Plays by chance: takes rewards and buys skins, and remembers what the server has confirmed.
class Player : public Tracked {
 public:
  void Play() {
    if (IsServedToday() && chance() % 3 == 0) Claim();
    if (chance() % 20 == 0) Buy();
  }
  // A slow machine could reach the server's limit for a day.
  bool IsServedToday() const { return claimed < 1500; }
  int claimed = 0;
  int confirmed = 0;
  int balance = 0;  // as it should be seen at any moment
  std::mt19937 chance{7};

 private:
  void Claim() {
    ++claimed;
    balance += PlayedServer::kClaim;
    CreditService::Instance()->Grant(PlayedServer::kClaim, {RowOf<EverydayDiamondNewVO>(0), "diamondRange"},
                                     {this, &Player::OnClaimed});
    TaskProgressData::Instance()->AddCounter(kCounter, 1);
  }
  void OnClaimed(bool isBooked) {
    EXPECT_TRUE(isBooked);
    ++confirmed;
  }
  void Buy() {
    const ThemeConfigVO& skin = RowOf<ThemeConfigVO>(static_cast<int>(1 + chance() % 6));
    const auto& mine = PreferencesMgr::Instance()->skinPurchasedList;
    if (std::ranges::count(mine, skin.id) == 0 &&
        CreditService::Instance()->GetCredit() + skin.themePrice >= 0) {
      balance += skin.themePrice;
      CreditService::Instance()->Spend(std::abs(skin.themePrice), {skin, "themePrice"});
    }
  }
};

// What the player should have by the record.
int Expected() {
  const Preferences& prefs = *PreferencesMgr::Instance();
  const auto claims = prefs.life.find(kCounter);
  int credit = (claims == prefs.life.end() ? 0 : claims->second * PlayedServer::kClaim);
  for (const int skin : prefs.skinPurchasedList)
    credit += BaseVOModel<ThemeConfigVO>::Instance()->GetVO(skin)->themePrice;
  return credit;
}

TEST(Survival, KeepsEverythingOnceWheneverTheGameIsKilled) {
  PlayedServer server;
  PlayedGame game(server.Url());
  Player player;
  for (int life = 0; life < 15; ++life) {
    game.Start();
    if (life > 0) Outbox::Instance()->Send(C2S_verify_token());  // the store may speak before the server
    ASSERT_TRUE(game.PlayUntilStarted());
    ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
    EXPECT_EQ(CreditService::Instance()->GetCredit(), Expected()) << "life " << life;
    const auto end = steady_clock::now() + std::chrono::milliseconds(player.chance() % 150);
    // Every other life sees some answers, however busy the machine is.
    const int answers = player.confirmed + life % 2 * 2;
    game.PlayUntil([&] {
      player.Play();
      return steady_clock::now() > end && (player.confirmed >= answers || !player.IsServedToday());
    });
    game.Kill();
  }
  EXPECT_GT(player.confirmed, 10);
}

TEST(Survival, KeepsEverythingOnceOnABadNetwork) {
  using enum BadNetwork::Trouble;
  PlayedServer server;
  BadNetwork network(server.Port(), {Cut, Cut, Garbage, Late, Cut, Cut}, 12000);
  PlayedGame game("ws://127.0.0.1:" + network.Port());
  Player player;
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  int jumps = 0;
  EXPECT_TRUE(game.PlayUntil([&] {
    jumps += CreditService::Instance()->GetCredit() != player.balance;
    if (player.claimed < 200) player.Play();
    return player.claimed == 200 && Outbox::Instance()->IsSettled();
  }));
  EXPECT_EQ(player.confirmed, 200);
  EXPECT_EQ(jumps, 0);
  EXPECT_EQ(CreditService::Instance()->GetCredit(), Expected());
}

// The server is silent from a little before midnight until a little after it.
TEST(Survival, GetsADayForTheVideosThatWereWatchedOnIt) {
  PlayedServer server;
  PlayedGame game(server.Url());
  server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds / 2 - 600; });
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  std::promise<void> isOver;
  std::thread silence([&] {
    server.Do([&](server::Game& game) {
      isOver.get_future().wait();
      game.clock.shift += 1200;
    });
  });
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  for (int video = 1; video <= CommonVOStatic::Get().videosOfActiveDay; ++video) {
    PaidVideos::Instance()->Watch({QMAdConst::UNDO});
    EXPECT_TRUE(game.PlayUntil([&] { return prefs.allVideo == video; }));
  }
  isOver.set_value();
  silence.join();
  EXPECT_TRUE(game.PlayUntil([&] { return prefs.lastLoginDays == 2 && Outbox::Instance()->IsSettled(); }));
  EXPECT_EQ(prefs.allActiveDays, 1);
  EXPECT_EQ(prefs.todayVideo, 0);
}

// Phones like to end games while a video runs. Here the game ends a few frames after one.
TEST(Survival, PaysForAVideoOnceWheneverTheGameIsKilled) {
  nlohmann::json operation = server::ReadJsonFile(InAssets("operation.json"));
  operation["conf"].update({{"ad_cnt", 99}, {"ad_wait_time", 0}});
  PlayedServer server(operation);
  PlayedGame game(server.Url());
  const auto start = [&] {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
  };
  const auto countTickets = [&] {
    int tickets = 0;
    server.Do([&](server::Game& game) {
      tickets = game.database.Row("SELECT count(*) AS n FROM tickets WHERE source = 'advert'")["n"];
    });
    return tickets;
  };
  start();
  ASSERT_TRUE(game.TellAge());
  for (int video = 1; video <= 10; ++video) {
    game.PlayUntil([] { return Outbox::Instance()->IsSettled(); });
    PaidVideos::Instance()->Watch({QMAdConst::RAFFLE});
    for (int frame = 0; frame < video; ++frame) game.Play(0.01f);
    game.Kill();
    start();
    ASSERT_TRUE(game.PlayUntil([&] { return countTickets() == video; })) << video;
  }
  game.Play(1);
  EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));
  EXPECT_EQ(countTickets(), 10);
}

TEST(Survival, KeepsEverythingWhileTheServerCantStoreIt) {
  PlayedServer server;
  PlayedGame game(server.Url());
  Player player;
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  server.Do([](server::Game& game) {
    game.database.Run("CREATE TRIGGER a BEFORE INSERT ON bookings BEGIN SELECT raise(ABORT, 'full'); END");
    game.database.Run("CREATE TRIGGER b BEFORE INSERT ON preferences BEGIN SELECT raise(ABORT, 'full'); END");
  });
  for (int i = 0; i < 30; ++i) player.Play();
  const auto end = steady_clock::now() + std::chrono::seconds(1);
  game.PlayUntil([&] { return steady_clock::now() > end; });
  EXPECT_EQ(player.confirmed, 0);

  server.Do([](server::Game& game) {
    game.database.Run("DROP TRIGGER a");
    game.database.Run("DROP TRIGGER b");
  });
  EXPECT_TRUE(game.PlayUntil([&] { return player.confirmed == player.claimed; }));
  EXPECT_TRUE(game.PlayUntil([&] {
    bool isStored = false;
    server.Do([&](server::Game& game) {
      isStored = !game.database.Row("SELECT value FROM preferences WHERE name = 'life'").is_null();
    });
    return isStored;
  }));
}

// Phones like to end games while a video runs: what it paid is there at the next start, and once.
TEST(Survival, KeepsWhatAVideoPaidAndPaysItOnce) {
  PlayedServer server;
  PlayedGame game(server.Url());
  const auto start = [&] {
    game.Start();
    ASSERT_TRUE(game.PlayUntilStarted());
    dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
  };
  const auto endAndStart = [&](int days = 0) {
    PreferencesMgr::Instance()->ImmediatelySendSave();
    game.Kill();
    server.Do([=](server::Game& game) { game.clock.shift += days * server::kDaySeconds; });
    start();
  };
  const auto settle = [&] { EXPECT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); })); };
  const auto secondsAway = [] { return OfflineModel::GetOffer() ? OfflineModel::GetOffer()->row : 0; };
  const auto prize = [] { return SpinModel::HasPrize() ? SpinModel::GetAmount() : 0; };
  start();
  game.Play(6);
  settle();
  PrefsUtil::Save();

  endAndStart(1);
  ASSERT_EQ(secondsAway(), OfflineModel::kLongest);
  PaidVideos::Instance()->Watch(*OfflineModel::GetOffer());
  ASSERT_TRUE(game.PlayUntil([&] { return secondsAway() == 0; }));
  endAndStart();
  EXPECT_EQ(secondsAway(), 0) << "it was paid";
  settle();
  EXPECT_EQ(CreditService::Instance()->GetCredit(), OfflineModel::GetIncome(OfflineModel::kLongest));

  PreferencesMgr::Instance()->spinRefreshTotalCount = 9;
  while (!SpinModel::GetExtra()) {
    if (prize()) Find<SpinModel>()->Collect();
    PaidVideos::Instance()->Watch({QMAdConst::LUCK_SPIN_EVENT});
    ASSERT_TRUE(game.PlayUntil([&] { return prize() > 0; }));
  }
  int won = prize();
  endAndStart();
  ASSERT_EQ(prize(), won);
  PaidVideos::Instance()->Watch(*SpinModel::GetExtra());
  ASSERT_TRUE(game.PlayUntil([&] { return prize() != won; }));
  won = prize();
  endAndStart();
  EXPECT_EQ(prize(), won) << "raised";
  Find<SpinModel>()->Collect();
  settle();
  PrefsUtil::Save();
  endAndStart();
  EXPECT_EQ(prize(), 0) << "it was paid";

  settle();
  C2S_daily_sign_in claim;
  claim.op = "claim";
  claim.time = DateTimeMgr::GetServerCurrTimestamp();
  Outbox::Instance()->Send(claim);
  settle();
  game.Play(0.1f);
  PrefsUtil::Save();
  endAndStart(1);
  settle();
  EXPECT_TRUE(CommonDataHelper::Instance()->IsSignInDue()) << "yesterday's answer isn't today's";
  // It was lost, and another phone's claim is refused.
  for (const char* name : {"claim", "claim of another phone"}) {
    claim.op = name;
    Outbox::Instance()->Send(claim);
    settle();
    EXPECT_TRUE(CommonDataHelper::Instance()->IsSignInDue()) << name;
  }
}

// An evening with offers, and the game is killed after each step. What the player was shown, has bought or
// has watched a video for is there again, as it was, and is paid once.
class Evening : public Tracked {
 public:
  Evening() {
    Start();
    EXPECT_TRUE(game.TellAge());
    server.Do([](server::Game& game) { game.database.Run("UPDATE players SET credit = 5000"); });
    credit = 5000;
    Kill();
  }
  void Kill() {
    EXPECT_TRUE(game.PlayUntil([] { return PrefsUtil::IsSaved(PrefsUtil::GetLastChange()); }));
    game.Kill();
    Start();
    EXPECT_TRUE(game.PlayUntil([this] {
      const CreditService& player = *CreditService::Instance();
      return Outbox::Instance()->IsSettled() && player.GetCredit() == credit &&
             std::abs(player.GetPP() - cash) < 0.001;
    })) << CreditService::Instance()->GetCredit()
        << " for " << credit << ", " << CreditService::Instance()->GetPP() << " for " << cash;
  }
  void Collect(RoundOffer source) {
    ASSERT_TRUE(Promises::Find(source)) << static_cast<int>(source);
    const RewardOffer shown = *Promises::Find(source);
    Kill();
    const RewardOffer* kept = Promises::Find(shown.name);
    ASSERT_TRUE(kept && *kept == shown)
        << SerializeUtil::ToJson(shown) << (kept ? SerializeUtil::ToJson(*kept) : "");
    (shown.isCash ? cash : credit) += shown.amount;
    shown.isFree ? PaidVideos::Instance()->Collect(shown) : PaidVideos::Instance()->Watch(shown);
    Kill();
    EXPECT_FALSE(Promises::Find(shown.name));
  }

  PlayedServer server;
  PlayedGame game{server.Url()};
  double credit = 0, cash = 0;  // as the player was told

 private:
  void Start() {
    game.Start();
    EXPECT_TRUE(game.PlayUntilStarted());
    dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
  }
};

TEST(Survival, KeepsWhatAnEveningPromises) {
  Evening evening;
  for (const auto type : {DiamondRewardType::card, DiamondRewardType::combo, DiamondRewardType::lihe}) {
    evening.Collect(DrawDiamondOffer(type).source);
  }
  RoundOffers::Add(RoundOffer::promisedCash);
  ASSERT_TRUE(GpCardCtrl::Draw(*Promises::Find(RoundOffer::promisedCash)));
  evening.Collect(RoundOffer::promisedCash);

  const ThemeConfigVO& theme = RowOf<ThemeConfigVO>(1);
  Raise(UICtrlMsg_Logic::Ctrl_ThemesOpen);
  Find<ThemesUICtrl>()->Buy(theme, true);
  evening.credit += theme.themePrice;
  ASSERT_TRUE(evening.game.PlayUntil([] { return Promises::Find(RoundOffer::promisedCash); }));
  PreferencesMgr::Instance()->gpCardRewardCount = 3;  // this one takes a video
  ASSERT_TRUE(GpCardCtrl::Draw(*Promises::Find(RoundOffer::promisedCash)));
  evening.Collect(RoundOffer::promisedCash);

  PaidVideos::Instance()->Watch({QMAdConst::LUCK_SPIN_EVENT});
  evening.Kill();
  ASSERT_TRUE(SpinModel::HasPrize()) << "the wheel has turned, though nobody saw it";
  const int prize = SpinModel::GetAmount();
  evening.Kill();
  ASSERT_EQ(SpinModel::GetAmount(), prize);
  if (BaseVOModel<PropVO>::Instance()->GetVO(SpinModel::GetRow().propID)->type == PropVO::kDiamonds) {
    evening.credit += prize;
  }
  Find<SpinModel>()->Collect();
  evening.Kill();
  EXPECT_FALSE(SpinModel::HasPrize());

  evening.server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds; });
  evening.Kill();
  evening.Collect(RoundOffer::timeAway);
}

// The phone ends the game while they run, and the player comes back on another day.
TEST(Survival, PaysOnAnotherDayForWhatWasWatched) {
  nlohmann::json tables = PlayedServer::ReadTables();
  tables["QMCheckIn"][0]["video"] = 1;
  for (const std::int64_t away : {std::int64_t{1200}, 3 * server::kDaySeconds}) {
    SCOPED_TRACE(away);
    PlayedServer server(PlayedServer::ReadOperation(), tables);
    PlayedGame game(server.Url());
    const auto start = [&] {
      game.Start();
      ASSERT_TRUE(game.PlayUntilStarted());
      dynamic_cast<DesktopHost&>(Host::Current()).Play("video=watched");
    };
    server.Do([](server::Game& game) { game.clock.shift += server::kDaySeconds / 2 - 600; });
    start();
    ASSERT_TRUE(game.TellAge());
    ASSERT_TRUE(game.PlayUntil([] { return Outbox::Instance()->IsSettled(); }));

    AppGlobal::Get().IsGameStart = false;  // nobody hears how they end
    double credit = 0, cash = 0;
    const auto watch = [&](const RewardOffer& offer) {
      (offer.isCash ? cash : credit) += offer.amount;
      PaidVideos::Instance()->Watch(offer);
    };
    for (const auto type : {DiamondRewardType::card, DiamondRewardType::combo, DiamondRewardType::lihe}) {
      watch(DrawDiamondOffer(type));
    }
    watch(DrawBigDiamonds());
    PreferencesMgr::Instance()->gpCardRewardCount = 3;  // this one takes a video
    RoundOffers::Add(RoundOffer::promisedCash);
    ASSERT_TRUE(GpCardCtrl::Draw(*Promises::Find(RoundOffer::promisedCash)));
    watch(*Promises::Find(RoundOffer::promisedCash));
    watch({QMAdConst::RAFFLE});
    watch({QMAdConst::CHECKIN});
    credit += RowOf<CheckInVO>(0).reward;
    watch({QMAdConst::DOUBLE_DAILY_EVENT});
    credit += 2 * RowOf<QMCheckInVO>(0).reward;
    watch({QMAdConst::LUCK_SPIN_EVENT});
    EXPECT_TRUE(game.PlayUntil([] { return PrefsUtil::IsSaved(PrefsUtil::GetLastChange()); }));
    game.Kill();
    server.Do([=](server::Game& game) { game.clock.shift += away; });

    start();
    EXPECT_TRUE(game.PlayUntil([&] {
      const CreditService& player = *CreditService::Instance();
      return Outbox::Instance()->IsSettled() && player.GetCredit() == credit &&
             std::abs(player.GetPP() - cash) < 0.001;
    })) << CreditService::Instance()->GetCredit()
        << " for " << credit << ", " << CreditService::Instance()->GetPP() << " for " << cash;
    EXPECT_TRUE(SpinModel::HasPrize());
    server.Do([](server::Game& game) {
      EXPECT_EQ(game.database.Row("SELECT count(*) AS n FROM tickets WHERE source = 'advert'")["n"], 1);
    });
  }
}

}  // namespace
}  // namespace velomir
