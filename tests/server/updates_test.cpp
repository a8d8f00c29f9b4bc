#include "server/updates.h"

#include <gtest/gtest.h>

#include "places/places.h"
#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Updates, AreOfferedOrDemandedByVersion) {
  Json operation = TestGame::Operation("US");
  operation["server"]["update"].update({{"newest", "1.10"}, {"oldest", "1.2"}, {"news", "New cards"}});
  TestGame test(operation);
  TestPlayer player(test);
  const auto logIn = [&](const char* version) {
    player.version = version;
    return player.LogIn()["data"];
  };
  EXPECT_EQ(logIn("1.10.0")["update"], nullptr);
  const Json offered = logIn("1.9");
  EXPECT_EQ(offered["update"]["ver"], "1.10");
  EXPECT_EQ(offered["update"]["log"], "New cards");
  EXPECT_EQ(offered["update"]["must"], false);
  EXPECT_EQ(offered["uid"], player.uid) << "the game can go on";

  TestPlayer late(test);
  late.version = "1.1.9";
  const Json before = test.database.Row("SELECT login_cnt FROM players WHERE uid = ?", late.uid);
  const Json demanded = late.LogIn()["data"];
  EXPECT_EQ(demanded["update"]["must"], true);
  EXPECT_FALSE(demanded.contains("uid"));
  EXPECT_EQ(test.database.Row("SELECT login_cnt FROM players WHERE uid = ?", late.uid), before);
}

// Two versions of the tables on one server: the second one has another row first, which pays more.
struct NewerTables : testing::Test {
  NewerTables() {
    older["Version"] = {{{"id", 1}, {"key", "older"}}};
    newer["Version"] = {{{"id", 1}, {"key", "newer"}}};
    Json row = newer["DailyChallengeCoefficient"][0];
    row["reward"] = 777;
    newer["DailyChallengeCoefficient"].insert(newer["DailyChallengeCoefficient"].begin(), row);
  }
  void Start(const Json& document, int64_t days) {
    game.reset();
    tables.emplace(document);
    game.emplace(database, *tables, TestGame::Operation("US"), Clock{days * kDaySeconds});
    session = {};
    session.player = 0;
    Ask("C2S_reg_login", {{"crypt_info", {{"uid", "aaaaaaaaaaaa"}, {"secret", std::string(32, 'b')}}}}, "");
  }
  Json Ask(const std::string& type, const Json& data, const std::string& version) {
    for (const std::string& text :
         game->Handle(session, Json{{"type", type}, {"data", data}, {"tables", version}}.dump())) {
      const Json answer = Json::parse(text);
      if (answer["type"] == "S2C" + type.substr(3)) return answer;
    }
    return nullptr;
  }
  Json Claim(int change, const std::string& version,
             const Json& position = OneRow("DailyChallengeCoefficient", 0, "reward")) {
    return Ask("C2S_update_credit", {{"change", change}, {"conf_pos", position}}, version)["err"];
  }

  Database database{":memory:"};
  Json older = ReadJsonFile(InSource("tests/server/tables.json")), newer = older;
  std::optional<Tables> tables;
  std::optional<Game> game;
  Session session;
};

TEST_F(NewerTables, JudgeNoClaimsThatWereMadeWithOlderOnes) {
  const char* wrong = "Claim_Wrong";
  Start(older, 0);
  game->Commit();
  Start(newer, 1);
  EXPECT_EQ(Claim(300, "newer"), wrong);
  EXPECT_EQ(Claim(300, "older"), nullptr);
  EXPECT_EQ(Claim(777, "newer"), nullptr);
  EXPECT_EQ(Claim(777, "older"), wrong);
  EXPECT_EQ(Claim(300, "oldest"), wrong) << "unknown ones count as the current ones";
  game->Commit();
  Start(newer, 300);
  EXPECT_EQ(Claim(300, "older"), nullptr) << "an old game plays on by its own";
  game->Commit();
  Start(newer, 400);
  EXPECT_EQ(Claim(300, "older"), wrong);
}

// The operator gives less, but more often, in the middle of a day. For each offer two videos may be watched.
TEST_F(NewerTables, MixNoAmountsWithTheLimitsOfOthers) {
  const struct {
    Json position;
    const char *amount, *limit;
  } offers[] = {{offer, "rocketReward", "rocketDiamondMax"},
                {OneRow("DiamondOutput", 0, "spreeReward"), "spreeReward", "diamondSpreedLimit"}};
  const auto change = [&](Json& tables, int amount, int limit) {
    tables["DiamondOutput"][0]["diamondInterval"] = 1e6;
    for (const auto& one : offers) {
      tables["DiamondOutput"][0][one.amount] = {amount, amount};
      for (Json& constant : tables["Common"])
        if (constant["key"] == one.limit) constant["value"] = limit;
    }
  };
  change(older, 100, 2);
  change(newer, 50, 5);
  Start(older, 0);
  const auto start = [&](int day) {
    game->Commit();
    Start(newer, day);
    database.Run("UPDATE days SET videos = 99");
  };
  const auto claim = [&](const Json& position, const char* version, int change, int times) {
    int paid = 0;
    for (; times > 0; --times) paid += Claim(change, version, position).is_null();
    return paid;
  };
  start(0);
  for (const auto& one : offers) {
    EXPECT_EQ(claim(one.position, "older", 100, 9), 4) << one.amount;
    EXPECT_EQ(claim(one.position, "newer", 50, 9), 6) << one.amount;
  }
  start(1);
  for (const auto& one : offers) {
    EXPECT_EQ(claim(one.position, "newer", 50, 6), 6) << one.amount;
    EXPECT_EQ(claim(one.position, "older", 100, 4), 4) << one.amount << ", offered first and collected last";
  }
}

TEST_F(NewerTables, ComeInsideTheLoginBehindTls) {
  Start(newer, 0);
  const auto get = [&](const Json& request) {
    return Ask("C2S_reg_login", {{"game_settings_info", request}}, "")["data"]["game_settings_info"];
  };
  EXPECT_EQ(get(nullptr)["zip"], "") << "they can be downloaded";
  EXPECT_EQ(get({{"hash", "newer"}})["zip"], "");
  EXPECT_GT(get({{"hash", "older"}})["zip"].get<std::string>().size(), 100u);
}

}  // namespace
}  // namespace velomir::server
