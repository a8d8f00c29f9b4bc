#include <gtest/gtest.h>

#include "server/newcomers.h"
#include "test_game.h"

namespace velomir::server {
namespace {

// Programs invent guests, and let each say all that it can.
class Newcomers : public testing::Test {
 protected:
  static constexpr int kCards = 200;  // that pay on a day

  static Json MakeTables() {
    Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
    for (Json& day : tables["EverydayDiamondNew"])
      day["everydayLimit"] = kCards * day["pushCoverReward"].get<int>();
    return tables;
  }
  int64_t CountBytes() {
    const auto count = [&](const char* pages) { return test.database.Row(pages).begin()->get<int64_t>(); };
    return 4096 * (count("PRAGMA page_count") - count("PRAGMA freelist_count"));
  }
  int64_t CountPlayers() { return test.database.Row("SELECT count(*) AS n FROM players")["n"]; }

  static void FillRecord(TestPlayer& guest) {
    const std::string name(190, 'x'), text(4000, 'x');
    guest.device = name;
    guest.LogIn();
    guest.Ask("C2S_set_personal",
              {{"icon", "https://" + text.substr(0, 1992)}, {"firebase_token", text}, {"email", name}});
    guest.Send("C2S_adwords", {{"referrer", text}});
    Json record;
    for (int i = 0; i < 500; ++i) record[name.substr(100) + std::to_string(i)] = name.substr(160);
    guest.Send("C2S_preferences", record);
    for (int i = 0; i < 400; ++i)
      for (const std::string& one : {std::to_string(i), name + std::to_string(i)}) {
        guest.Send("C2S_add_counter", {{"name", one}});
        guest.Send("C2S_user_status", {{"status", {{{"name", one}, {"value", one}}}}});
        guest.Send("C2S_push", {{"type", one}, {"title", one}, {"content", one}});
      }
  }
  void FillDay(TestPlayer& guest, bool isFirst) {
    int64_t number = test.game.clock.Day() * 1000;
    const auto ask = [&](const char* type, const Json& data) {
      return guest.Ask(type, data, std::string(50, 'x') + std::to_string(++number))["err"].is_null();
    };
    const Json card = {{"change", isFirst ? 3 : 30},
                       {"conf_pos", OneRow("EverydayDiamondNew", !isFirst, "diamondRange")}};
    for (int i = 0; i < kCards; ++i) EXPECT_TRUE(ask("C2S_update_credit", card));
    for (const char* type : {"C2S_daily_check_in", "C2S_common_raffle_pool_free_ticket", "C2S_invited"})
      for (int i = 0; i < 30; ++i) ask(type, nullptr);  // most are refused, which is kept, too
  }

  TestGame test{":memory:", MakeTables(), TestGame::Operation("US")};
};

// As server/newcomers.h promises.
TEST_F(Newcomers, HaveLittleRoomThatIsFreeAfterAYear) {
  constexpr int kGuests = 10, kDays = 20;
  TestPlayer regular(test);
  const int64_t empty = CountBytes();
  std::vector<TestPlayer> guests;
  for (int i = 0; i < kGuests; ++i) {
    guests.emplace_back(test);
    if (i > 0) guests[i].Ask("C2S_invited", {{"code", guests[i - 1].code}});
    FillRecord(guests[i]);
    FillDay(guests[i], true);
  }
  const int64_t filled = CountBytes();
  EXPECT_LT(filled - empty, kGuests * 140'000);

  TestPlayer& returning = guests[4];
  for (int day = 0; day < kDays; ++day) {
    test.PassDays(1);
    returning.LogIn();
    FillDay(returning, false);
  }
  EXPECT_LT(CountBytes() - filled, kDays * 18'000);
  const Json known = returning.LogIn()["data"];

  test.PassDays(kRememberedDays + 2);
  const TestPlayer newcomer(test);  // the newest one always stays
  for (int i = 0; i < kGuests; ++i) regular.LogIn();
  regular.WatchVideos(1);
  for (int i = 0; i < 600; ++i) regular.Ask("C2S_daily_check_in", nullptr, std::to_string(i));
  test.database.Run("DELETE FROM operations WHERE player = 1");
  EXPECT_EQ(test.database.Rows("SELECT id FROM players").size(), 3u);
  EXPECT_LT(CountBytes() - empty, 2 * 110'000);

  test.PassDays(120);
  const Json login = returning.LogIn()["data"];
  for (const char* what : {"preferences", "invite_code", "reg_time"})
    EXPECT_EQ(login[what], known[what]) << what;
  EXPECT_EQ(login["basic"]["credit"], known["basic"]["credit"]);
}

// A home, a school or a phone network.
TEST_F(Newcomers, ComeInCrowdsButNotInvented) {
  struct Phone {
    Session session;
    Json login;
  };
  const auto say = [&](Session& session, const std::string& type, const Json& data) {
    return Json::parse(test.game.Handle(session, Json{{"type", type}, {"data", data}}.dump()).back());
  };
  const auto come = [&](const char* network, const Json& names = nullptr) {
    Phone phone{{.network = network}, nullptr};
    phone.login = say(phone.session, "C2S_reg_login", {{"crypt_info", names}});
    phone.session.network = network;
    return phone;
  };
  Phone first = come("school");
  int others = 0;
  Phone last;
  while ((last = come("school")).login["err"].is_null()) ++others;
  EXPECT_EQ(others + 1, 24 * 60);
  EXPECT_EQ(last.login["err"], "RELOGIN MUST DELAY");
  EXPECT_LE(last.login["data"]["must_delay"], 60);
  EXPECT_EQ(come("home").login["err"], nullptr);
  const Json names = {{"uid", first.login["data"]["uid"]}, {"secret", first.login["data"]["secret"]}};
  EXPECT_EQ(come("school", names).login["err"], nullptr) << "they are no newcomer";

  for (const char* id : {"1", "2"})
    say(first.session, "C2S_video_watched",
        {{"id", id}, {"proof", Sign("key", "video:" + names["uid"].get<std::string>() + ":" + id)}});
  EXPECT_EQ(come("school").login["err"], nullptr) << "no program watches videos";
  EXPECT_NE(come("school").login["err"], nullptr);
  test.game.clock.shift += 60;
  EXPECT_EQ(come("school").login["err"], nullptr);
}

}  // namespace
}  // namespace velomir::server
