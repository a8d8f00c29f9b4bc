#include "server/joining.h"

#include <gmock/gmock.h>

#include "places/places.h"
#include "test_game.h"

namespace velomir::server {
namespace {

using testing::UnorderedElementsAreArray;

std::vector<std::string> Names(const Json& rows) {
  std::vector<std::string> names;
  for (const Json& row : rows) names.push_back(row["name"]);
  return names;
}

TEST(Joining, IsStatedForAllThatIsKnownOfPlayers) {
  Database database(":memory:");
  std::vector<std::string> tables, columns;
  for (const TableJoining& one : TableJoinings()) tables.emplace_back(one.table);
  for (const ColumnJoining& one : PlayerColumns()) columns.emplace_back(one.column);
  EXPECT_THAT(tables,
              UnorderedElementsAreArray(Names(database.Rows(
                  "SELECT DISTINCT name FROM sqlite_schema AS one WHERE type = 'table' AND EXISTS (SELECT 1 "
                  "FROM pragma_foreign_key_list(one.name) WHERE \"table\" = 'players')"))));
  EXPECT_THAT(columns, UnorderedElementsAreArray(
                           Names(database.Rows("SELECT name FROM pragma_table_info('players')"))));
}

struct JoiningTest : testing::Test {
  TestGame test;
  TestPlayer old{test};

  static Json SignIn(TestPlayer& player, const std::string& id = "ann") {
    Json answer =
        player.Ask("C2S_sign_in",
                   {{"type", "google"}, {"join", true}, {"id", id}, {"token", Sign("key", "google:" + id)}});
    if (answer["err"].is_null()) player.LogIn();
    return answer["err"];
  }
  void NextDay(std::initializer_list<TestPlayer*> players) {
    test.PassDays(1);
    for (TestPlayer* player : players) player->LogIn();
  }
};

// Whoever of the two was the guest.
TEST_F(JoiningTest, LeavesNothingBehind) {
  for (const bool isMoreWithGuest : {false, true}) {
    SCOPED_TRACE(isMoreWithGuest);
    TestGame game;
    TestPlayer account(game), guest(game);
    SignIn(account);
    TestPlayer &rich = isMoreWithGuest ? guest : account, &poor = isMoreWithGuest ? account : guest;
    const Json achieved = {{"Watch_N_videos", {{"50", {{"reward", 1000}}}}}};
    const Json further = {{"20270101", {{"state", 2}}}, {"20270102", {{"challengeProgress", 2}}}};
    const Json behind = {{"20270101", {{"state", 1}}}, {"20270102", {{"challengeProgress", 1}}}};
    rich.Send("C2S_preferences", {{"max_score", 2500},
                                  {"winTime", 480},
                                  {"life", {{"Win_N", 480}, {"Top_Score_Reaches_N", 2500}}},
                                  {"daily", {{"Win_N", 5}}},
                                  {"statistic", {{"wonCount", 9}, {"playedCount", 10}, {"fastestTime", 90}}},
                                  {"claim_achievements", achieved},
                                  {"daily_challenge", further},
                                  {"skinPurchasedList", {10002}},
                                  {"level", 9}});
    poor.Send("C2S_preferences", {{"max_score", 100},
                                  {"winTime", 20},
                                  {"life", {{"Win_N", 20}, {"Top_Score_Reaches_N", 100}, {"Share", 1}}},
                                  {"daily", {{"Win_N", 2}}},
                                  {"statistic", {{"wonCount", 0}, {"playedCount", 10}, {"fastestTime", 0}}},
                                  {"claim_achievements", {{"Watch_N_videos", {{"9", {{"reward", 1}}}}}}},
                                  {"daily_challenge", behind},
                                  {"level", 2}});
    EXPECT_EQ(SignIn(guest), nullptr);
    const Json record = guest.LogIn()["data"]["preferences"];
    const std::pair<const char*, Json> expected[] = {
        {"max_score", 2500},
        {"winTime", 500},
        {"life", {{"Win_N", 500}, {"Top_Score_Reaches_N", 2500}, {"Share", 1}}},
        {"daily", {{"Win_N", 7}}},
        {"statistic",
         {{"wonCount", 9},
          {"failedCount", 0},
          {"playedCount", 20},
          {"winRate", 0.45},
          {"fastestTime", 90},
          {"fewestMoves", 0}}},
        {"claim_achievements", {{"Watch_N_videos", {{"9", {{"reward", 1}}}, {"50", {{"reward", 1000}}}}}}},
        {"daily_challenge", further},
        {"skinPurchasedList", {10002}},
        {"level", 9}};
    for (const auto& [name, value] : expected) EXPECT_EQ(record[name], value) << name;
  }
}

// A month has tens of thousands of answers.
TEST_F(JoiningTest, TakesNoLongerAfterManyRequests) {
  SignIn(old);
  TestPlayer guest(test);
  for (int i = 0; i < 300; ++i) guest.Claim(offer, 7, std::to_string(i));
  const int64_t before = test.database.CountChanges();
  EXPECT_EQ(SignIn(guest), nullptr);
  EXPECT_LT(test.database.CountChanges() - before, 100);
  guest.WatchVideos(1);
  EXPECT_NE(guest.Claim(offer, 7, "299")["err"], nullptr) << "it was refused before";
}

// Anybody can invent the others.
TEST_F(JoiningTest, FindsAFriendAmongManyWhoHaveOnlyEnteredTheCode) {
  SignIn(old);
  TestPlayer guest(test), honest(test);
  honest.Send("C2S_invited", {{"code", guest.code}});
  test.database.Run(
      "INSERT INTO players (uid, secret, invite_code, reg_time, invited_by) "
      "SELECT key, '', key, 0, invited_by FROM json_each(?), players WHERE uid = ?",
      Json(std::vector<int>(1000)).dump(), honest.uid);
  const int64_t before = test.database.CountChanges();
  SignIn(guest);
  EXPECT_LT(test.database.CountChanges() - before, 100);
  honest.Befriend();
  old.LogIn();
  const Json invite = old.Ask("C2S_info", {{"fields", {"invite"}}})["data"]["invite"];
  EXPECT_EQ(invite["history"].size(), 1u);
}

// Tasks go by the player's date. It may be a new one before the server's day is, or long after that.
TEST_F(JoiningTest, BringsNothingOfYesterdayIntoToday) {
  for (const bool isNewDay : {false, true}) {
    TestGame game;
    TestPlayer account(game), guest(game);
    SignIn(account);
    const auto store = [](TestPlayer& player, const char* date, int days, int wins) {
      const Json counts = {{"Win_N", wins}};
      player.Send("C2S_preferences",
                  {{"date", date}, {"lastLoginDays", days}, {"daily", counts}, {"gamesToday", wins}});
    };
    store(account, "20270101", 1, 5);
    game.PassDays(isNewDay);
    guest.LogIn();
    store(guest, "20270102", 1 + isNewDay, 2);
    SignIn(guest);
    const Json login = guest.LogIn()["data"], record = login["preferences"];
    EXPECT_EQ(record["daily"], Json({{"Win_N", 2}}));
    EXPECT_EQ(record["gamesToday"], isNewDay ? 2 : 7);
    EXPECT_EQ(login["login_days"], record["lastLoginDays"]) << "no new day begins";
  }
}

// The answer was lost, and the guest has played on.
TEST_F(JoiningTest, TakesInWhatTheGuestWinsLateOnce) {
  TestPlayer guest(test), stranger(test);
  SignIn(old);
  old.Send("C2S_preferences", {{"winTime", 10},
                               {"level", 9},
                               {"life", {{"Win_N", 10}}},
                               {"statistic", {{"wonCount", 1}, {"playedCount", 4}}},
                               {"exStatistic", {{"wonCount", "y"}}},
                               {"skinPurchasedList", {1}}});
  guest.Send("C2S_preferences", {{"winTime", 2},
                                 {"level", 2},
                                 {"life", {{"Win_N", 2}}},
                                 {"statistic", {{"wonCount", 1}, {"playedCount", 2}}},
                                 {"promises", {{{"name", "paid late"}}, {{"name", "open"}}}},
                                 {"skinPurchasedList", {2}}});
  SignIn(guest);
  old.LogIn();
  old.Send("C2S_preferences", {{"skinPurchasedList", {1}}});
  const Json late = {{"uid", guest.uid},
                     {"preferences",
                      {{"winTime", 3},
                       {"level", 3},
                       {"life", {{"Win_N", 3}, {"Top_Score_Reaches_N", 900}}},
                       {"statistic", {{"wonCount", 2}, {"playedCount", 4}}},
                       {"skinPurchasedList", {2, 3}},
                       {"promises", {{{"name", "open"}}, {{"name", "late"}}}},
                       {"exStatistic", {{"wonCount", "x"}, {"playedCount", 4}}},
                       {"max_score", 900},
                       {"of a newer game", 1}}}};
  for (TestPlayer* player : {&stranger, &guest, &guest}) player->Ask("C2S_join_preferences", late);
  const Json record = old.LogIn()["data"]["preferences"];
  const std::pair<const char*, Json> expected[] = {{"winTime", 13},
                                                   {"level", 9},
                                                   {"life", {{"Win_N", 13}, {"Top_Score_Reaches_N", 900}}},
                                                   {"skinPurchasedList", {1, 3}},
                                                   {"promises", {{{"name", "open"}}, {{"name", "late"}}}},
                                                   {"max_score", 900},
                                                   {"of a newer game", 1}};
  for (const auto& [name, value] : expected) EXPECT_EQ(record[name], value) << name;
  EXPECT_EQ(record["statistic"]["winRate"], 3 / 8.);
  EXPECT_FALSE(stranger.LogIn()["data"]["preferences"].contains("winTime"));
}

TEST_F(JoiningTest, EndsTheGuestOnEveryConnection) {
  TestPlayer guest(test), other(test);
  other.uid = guest.uid;
  other.secret = guest.secret;
  other.StateAge();
  other.LogIn();
  SignIn(old);
  test.game.TakeLetters();
  SignIn(guest);
  const std::vector<Letter> letters = test.game.TakeLetters();
  EXPECT_EQ(std::ranges::count_if(letters,
                                  [](const Letter& letter) {
                                    return letter.player == 2 &&
                                           letter.text.find("S2C_unlogined") != std::string::npos;
                                  }),
            1)
      << "those who say nothing are told";
  for (const char* type : {"C2S_common_raffle_pool_free_ticket", "C2S_daily_check_in", "C2S_heartbeat"})
    EXPECT_EQ(other.Send(type)[0]["type"], "S2C_unlogined") << type;
  EXPECT_EQ(other.LogIn()["data"]["uid"], old.uid);
}

// Limits, and what happens once.
TEST_F(JoiningTest, PaysNothingTwice) {
  const auto takeAll = [](TestPlayer& player) {
    player.WatchVideos(9);
    std::vector<std::string> paid;
    const auto note = [&](const char* what, const Json& answer) {
      if (answer["err"].is_null()) paid.emplace_back(what);
    };
    for (const char* type : {"C2S_daily_check_in", "C2S_daily_sign_in", "C2S_common_raffle_pool_free_ticket"})
      note(type, player.Ask(type));
    note("daily task", player.Claim(task, 505));
    note("achievement", player.Claim(achievement, 707));
    return paid;
  };
  TestPlayer guest(test);
  for (TestPlayer* player : {&old, &guest}) player->StateAge();
  SignIn(old);
  EXPECT_EQ(takeAll(guest).size(), 5u);
  SignIn(guest);
  EXPECT_THAT(takeAll(old), testing::IsEmpty());
  NextDay({&old});
  EXPECT_EQ(takeAll(old).size(), 4u) << "all but the achievement";
}

// Each was offered them within limits of their own.
TEST_F(JoiningTest, PaysWhatBothWerePromisedOnThatDay) {
  TestPlayer guest(test);
  SignIn(old);
  for (TestPlayer* player : {&old, &guest}) {
    player->WatchVideos(3);
    EXPECT_EQ(player->Claim(offer, 65)["err"], nullptr);
    EXPECT_EQ(player->Claim(offer, 21)["err"], nullptr);
  }
  SignIn(guest);
  for (int i = 0; i < 2; ++i) EXPECT_EQ(old.Claim(offer, 21)["err"], nullptr);
  EXPECT_NE(old.Claim(offer, 21)["err"], nullptr);
}

// The first cash rewards need no video, and each had theirs. So the game offers one free after the next paid
// one.
TEST_F(JoiningTest, LeavesThePromiseOfFreeCash) {
  TestPlayer guest(test);
  SignIn(old);
  const auto takeDaily = [&](TestPlayer& player) {
    NextDay({&player});
    int taken = 0;
    while (player.ClaimCash(OneRow("GpCard", 0, "rewardRange"), 0.1)["err"].is_null()) ++taken;
    return taken;
  };
  for (TestPlayer* player : {&old, &guest}) EXPECT_EQ(takeDaily(*player) + takeDaily(*player), 3);
  SignIn(guest);
  EXPECT_EQ(takeDaily(old), 0);
  old.WatchVideos(1);
  EXPECT_EQ(takeDaily(old), 2);
}

TEST_F(JoiningTest, CountsGuestsByWhenTheyCome) {
  SignIn(old);
  std::vector<TestPlayer> guests;
  for (int i = 0; i < 5; ++i) guests.emplace_back(test);
  test.PassDays(1);
  int joined = 0;
  for (TestPlayer& guest : guests) joined += SignIn(guest).is_null();
  EXPECT_EQ(joined, 3) << "the game has been open since yesterday";
}

// Each has watched on some days, and both on enough.
TEST_F(JoiningTest, PaysTheInviterAtOnce) {
  TestPlayer inviter(test), guest(test);
  SignIn(old);
  old.WatchVideos(1);
  NextDay({&old, &guest});
  guest.Send("C2S_invited", {{"code", inviter.code}});
  for (int day = 0; day < 2; ++day) {
    guest.WatchVideos(1);
    NextDay({&guest});
  }
  test.game.TakeLetters();
  EXPECT_EQ(inviter.Credit(), 0);
  inviter.Play(6);
  SignIn(guest);
  EXPECT_EQ(inviter.Credit(), 500);
  EXPECT_TRUE(std::ranges::any_of(test.game.TakeLetters(), [](const Letter& letter) {
    return letter.text.find("rank_commision") != std::string::npos;
  })) << "and shown who their friend is";
}

TEST_F(JoiningTest, KeepsTheInvitation) {
  TestPlayer inviter(test), guest(test);
  SignIn(old);
  guest.Send("C2S_invited", {{"code", inviter.code}});
  for (int day = 0; day < 2; ++day) {
    guest.WatchVideos(1);
    NextDay({&guest});
  }
  SignIn(guest);
  const Json friends = inviter.Ask("C2S_info", {{"fields", {"rank_commision"}}})["data"]["rank_commision"];
  ASSERT_EQ(friends.size(), 1u);
  EXPECT_EQ(friends[0]["uid"], old.uid);
  EXPECT_EQ(friends[0]["days"], 2);
  EXPECT_NE(guest.Ask("C2S_invited", {{"code", inviter.code}})["err"], nullptr);
  EXPECT_EQ(inviter.Credit(), 0);
  guest.WatchVideos(1);
  EXPECT_EQ(inviter.Credit(), 500);
}

// Each of the two has come through somebody else, on different days.
TEST_F(JoiningTest, KeepsTheFirstInvitation) {
  TestPlayer first(test), second(test);
  const auto friends = [](TestPlayer& player) {
    return player.Ask("C2S_info", {{"fields", {"rank_commision"}}})["data"]["rank_commision"];
  };
  const auto play = [&](TestPlayer& player, int days) {
    for (; days > 0; --days) {
      player.WatchVideos(2);
      player.Claim(task, 505);
      NextDay({&player});
    }
  };
  for (const bool isGuestFirst : {false, true}) {
    SCOPED_TRACE(isGuestFirst);
    TestPlayer account(test), guest(test);
    SignIn(account, isGuestFirst ? "bob" : "carl");
    TestPlayer &older = isGuestFirst ? guest : account, &newer = isGuestFirst ? account : guest;
    const int64_t before[] = {first.Credit(), second.Credit()};
    older.Send("C2S_invited", {{"code", first.code}});
    play(older, 2);
    newer.Send("C2S_invited", {{"code", second.code}});
    play(newer, isGuestFirst ? 3 : 2);
    SignIn(guest, isGuestFirst ? "bob" : "carl");
    EXPECT_EQ(friends(first).back()["uid"], account.uid);
    EXPECT_EQ(friends(first).back()["pending_commission"]["credit"], 101);
    const int64_t share = isGuestFirst ? 500 + 151 : 101;
    EXPECT_EQ(friends(second).size(), isGuestFirst) << "who counted as a friend still does";
    EXPECT_EQ(second.Credit() - before[1], share) << "for what was earned until then";
    guest.WatchVideos(1);
    EXPECT_EQ(first.Credit() - before[0], 500);
    second.WatchVideos(1);
    EXPECT_NE(second.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
    EXPECT_EQ(second.Credit() - before[1], share);
  }
}

// The guest has come through somebody whom the player had invited, as the account.
TEST_F(JoiningTest, InvitesNobodyInACircle) {
  TestPlayer guest(test), bob(test);
  SignIn(old);
  bob.Send("C2S_invited", {{"code", old.code}});
  guest.Send("C2S_invited", {{"code", bob.code}});
  guest.WatchVideos(1);
  guest.Claim(task, 505);
  SignIn(guest);
  const auto count = [](TestPlayer& player) {
    return player.Ask("C2S_info", {{"fields", {"invite"}}})["data"]["invite"]["count"];
  };
  EXPECT_EQ(count(old), 1);
  EXPECT_EQ(count(bob), 0);
  EXPECT_EQ(bob.Credit(), 2000 + 50);
}

// One of the player's phones came through another one of theirs.
TEST_F(JoiningTest, MakesNobodyTheirOwnFriend) {
  TestPlayer inviter(test), second(test), third(test);
  const auto friends = [](TestPlayer& player) {
    return player.Ask("C2S_info", {{"fields", {"rank_commision"}}})["data"]["rank_commision"];
  };
  old.Send("C2S_invited", {{"code", inviter.code}});
  second.Send("C2S_invited", {{"code", third.code}});
  for (TestPlayer* player : {&old, &second}) player->Befriend();
  for (TestPlayer* player : {&old, &second, &third}) player->LogIn();
  second.WatchVideos(2);
  second.Claim(task, 505);
  SignIn(old);
  old.Send("C2S_set_personal", {{"nick", "Ann"}});
  SignIn(second);
  EXPECT_EQ(friends(third)[0]["nick"], "Ann") << "not the guest's name";
  SignIn(third);
  EXPECT_EQ(friends(old), Json::array());
  EXPECT_EQ(friends(inviter).size(), 1u);
}

TEST_F(JoiningTest, BooksTheLastCommissionToWhomItBelongs) {
  TestPlayer guest(test);
  old.Send("C2S_invited", {{"code", guest.code}});
  old.WatchVideos(2);
  old.Claim(task, 505);
  SignIn(old);
  SignIn(guest);
  EXPECT_EQ(old.Credit(), 2000 + 505 + 50);
  EXPECT_EQ(test.database.Row("SELECT sum(change) AS sum FROM bookings WHERE player = 1")["sum"],
            old.Credit());
}

// Whoever was asked and hasn't agreed has said no.
TEST_F(JoiningTest, BringsNoConsentBack) {
  const Json asked = {{"isPopPrivacy", true}}, agreed = {{"isPopPrivacy", true}, {"isAgreePrivacy", true}},
             withdrawn = {{"isPopPrivacy", true}, {"isAgreePrivacy", false}}, unasked = {{"level", 2}};
  const struct {
    Json account, guest;
    bool isAgreed;
  } cases[] = {{withdrawn, agreed, false}, {agreed, withdrawn, false}, {asked, agreed, false},
               {agreed, asked, false},     {agreed, unasked, true},    {unasked, agreed, true}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.account.dump() + one.guest.dump());
    TestGame game;
    TestPlayer account(game), guest(game);
    SignIn(account);
    account.Send("C2S_preferences", one.account);
    guest.Send("C2S_preferences", one.guest);
    SignIn(guest);
    EXPECT_EQ(guest.LogIn()["data"]["preferences"].value("isAgreePrivacy", false), one.isAgreed);
  }
}

TEST_F(JoiningTest, PaysAnInviterOnceForAPlayer) {
  TestPlayer inviter(test), guest(test);
  SignIn(old);
  for (TestPlayer* player : {&old, &guest}) {
    player->Send("C2S_invited", {{"code", inviter.code}});
    for (int day = 0; day < (player == &guest ? 3 : 2); ++day) {
      player->WatchVideos(1);
      NextDay({player});
    }
  }
  EXPECT_EQ(inviter.Credit(), 500);
  guest.WatchVideos(1);
  guest.Claim(task, 505);
  inviter.WatchVideos(2);
  ASSERT_EQ(inviter.Ask("C2S_invite_wakeup_collect")["err"], nullptr);
  const int64_t paid = inviter.Credit();
  EXPECT_GT(paid, 500);
  SignIn(guest);
  guest.WatchVideos(1);
  inviter.Ask("C2S_invite_wakeup_collect");
  EXPECT_EQ(inviter.Credit(), paid);
  EXPECT_EQ(inviter.Ask("C2S_info", {{"fields", {"invite"}}})["data"]["invite"]["count"], 1);
}

// Both have been active today, each with videos that they have used.
TEST_F(JoiningTest, AddsUpWhatOpensTheWayToOrders) {
  const Json challenge = OneRow("DailyChallengeCoefficient", 0, "reward");
  TestPlayer guest(test);
  SignIn(old);
  const int needed = static_cast<int>(test.tables.Constant("videosOfActiveDay"));
  for (TestPlayer* player : {&old, &guest}) {
    player->WatchVideos(needed);
    test.database.Run("UPDATE days SET spent = videos");
  }
  EXPECT_EQ(guest.Claim(challenge, 300)["err"], nullptr);
  SignIn(guest);
  const Json record = old.LogIn()["data"]["preferences"];
  EXPECT_EQ(record["allActiveDays"], 2);
  EXPECT_EQ(record["allVideo"], 2 * needed);
  EXPECT_NE(old.Claim(task, 505)["err"], nullptr) << "all are used";
  old.WatchVideos(1);
  EXPECT_EQ(old.Claim(task, 505)["err"], nullptr);
  EXPECT_EQ(old.Claim(challenge, 300)["err"], nullptr) << "the account's own is open";
  EXPECT_NE(old.Claim(challenge, 300)["err"], nullptr);
}

// It was offered on the old phone, and is on the new one.
TEST_F(JoiningTest, KeepsTheTimeAwayThatWaits) {
  const Json away = OneRow("OfflineIncome", 0, "fixedIncome");
  TestPlayer guest(test);
  SignIn(old);
  old.Send("C2S_preferences", {{"offline_timestamp", test.game.clock.Now()}});
  const Json left = old.LogIn()["data"]["preferences"]["offline_timestamp"];
  test.PassDays(1);
  guest.WatchVideos(2);
  EXPECT_EQ(guest.Claim(away, 100)["err"], nullptr);
  guest.Send("C2S_preferences", {{"offline_timestamp", test.game.clock.Now()}});
  test.game.clock.shift += 60;
  SignIn(guest);
  EXPECT_EQ(guest.LogIn()["data"]["preferences"]["offline_timestamp"], left);
  EXPECT_EQ(guest.Claim(away, 288)["err"], nullptr) << "eight hours";
  EXPECT_NE(guest.Claim(away, 288)["err"], nullptr);
}

TEST_F(JoiningTest, InvitesNobodyByTheirOwnCode) {
  TestPlayer guest(test), another(test);
  SignIn(old);
  guest.Send("C2S_invited", {{"code", old.code}});
  SignIn(guest);
  EXPECT_EQ(old.Ask("C2S_info", {{"fields", {"invite"}}})["data"]["invite"]["count"], 0);
  EXPECT_EQ(old.Ask("C2S_invited", {{"code", another.code}})["err"], "Code_Entered");
}

// Cash cards, and what they ask for. Whoever has watched 12 videos has had two of them.
struct CardJoiningTest : JoiningTest {
  static constexpr int videosOfCard[] = {5, 12, 25};

  CardJoiningTest() {
    Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
    Json& cards = tables["PpCard"];
    cards[0]["dailyRedeemLimit"] = {0, 999};
    for (const int id : {1, 2, 3}) {
      if (id > 1) cards.push_back(cards[0]);
      cards[id - 1].update({{"id", id}, {"propUseCount", videosOfCard[id - 1]}, {"activeDays", id}});
    }
    test.tables = Tables(tables);
    SignIn(old);
  }
  // On three days, as if there was always enough cash.
  void Play(TestPlayer& player, int videos) {
    player.StateAge();
    player.Score(900);
    for (int day = 3; day > 0; --day) {
      player.WatchVideos(videos / day);
      watched += videos / day;
      videos -= videos / day;
      NextDay({&player});
    }
    OrderAll(player);
  }
  void OrderAll(TestPlayer& player) {
    player.LogIn();
    test.database.Run("UPDATE players SET pp = 90000 WHERE uid = ?", player.uid);
    for (const int card : {1, 2, 3})
      ordered += player
                     .Ask("C2S_redeem_spec_coin", {{"item_id", card},
                                                   {"amount", 1},
                                                   {"redeem_email", RandomText(9) + "@example.com"}})["err"]
                     .is_null();
    test.database.Run("UPDATE orders SET status = 1 WHERE status = 0");
  }
  int watched = 0, ordered = 0;
};

TEST_F(CardJoiningTest, LetsAVideoOpenTheWayToOneCard) {
  Play(old, 9);
  EXPECT_EQ(ordered, 1);
  for (int i = 0; i < 3; ++i) {
    TestPlayer guest(test);
    Play(guest, 9);
    SignIn(guest);
  }
  EXPECT_EQ(ordered, 4);
  OrderAll(old);
  EXPECT_EQ(ordered, 5) << "what was left of each is enough for the second card, but not for the third";
}

TEST_F(CardJoiningTest, GivesTheVideosOfARefusedCardBack) {
  TestPlayer guest(test);
  for (TestPlayer* player : {&old, &guest}) Play(*player, 9);
  SignIn(guest);
  const auto countVideos = [&] { return old.LogIn()["data"]["preferences"]["allVideo"]; };
  EXPECT_EQ(countVideos(), 18 - videosOfCard[0]);
  test.database.Run("UPDATE orders SET status = -2");
  EXPECT_EQ(countVideos(), 18);
}

TEST_F(CardJoiningTest, PaysGuestsNoMoreThanPlayersWhoStayApart) {
  std::mt19937 dice(1);
  for (int i = 0; i < 60; ++i) {
    TestPlayer guest(test);
    Play(guest, static_cast<int>(dice() % 40));
    SignIn(guest);
    if (dice() % 2) OrderAll(old);
  }
  OrderAll(old);
  EXPECT_GT(ordered, 60);
  EXPECT_LE(ordered * videosOfCard[0], watched) << "the first card asks for the fewest videos";
}

}  // namespace
}  // namespace velomir::server
