#include <gtest/gtest.h>

#include <fstream>

#include "places/places.h"
#include "server_process.h"
#include "socket_player.h"
#include "test_game.h"

namespace velomir::server {
namespace {

namespace fs = std::filesystem;

class Kill : public testing::Test {
 protected:
  Kill() {
    fs::create_directories(folder_);
    Json tables = ReadJsonFile(InSource("tests/server/tables.json"));
    tables["EverydayDiamondNew"][0] = {{"id", 1}, {"everydayLimit", 1000000000}, {"showCoverReward", 1}};
    std::ofstream(folder_ / "tables.json") << tables;
    std::ofstream(folder_ / "settings.json")
        << Json{{"cipherKey", "0123456789abcdef"}, {"cipherVector", "fedcba9876543210"}};
    fs::copy_file(InSource("assets/operation.json"), folder_ / "operation.json");
  }
  ~Kill() override { fs::remove_all(folder_); }

  static int Rounds() {
    const char* rounds = std::getenv("VELOMIR_KILLS");
    return rounds ? std::atoi(rounds) : 5;
  }
  static Json Credit(int number) {
    return {{"type", "C2S_update_credit"},
            {"op", std::to_string(number)},
            {"data", {{"change", 1}, {"conf_pos", OneRow("EverydayDiamondNew", 0, "diamondRange")}}}};
  }

  fs::path folder_ = fs::temp_directory_path() / ("velomir-kill-" + std::to_string(getpid()));
};

// The server is killed with messages under way, again and again. What it answered is there afterwards; what
// it did not answer is sent again and counts once.
TEST_F(Kill, LosesNothingThatWasAnswered) {
  constexpr int kBurst = 60;
  std::mt19937 random(1);
  Json identity;
  int sent = 0, answered = 0, level = 0;
  for (int round = 0; round < Rounds(); ++round) {
    // A long test asks more often than a day allows.
    if (round % 30 == 29) Database((folder_ / "players.db").string()).Run("UPDATE days SET operations = 0");
    ServerProcess server(folder_, folder_ / "players.db");
    SocketPlayer player(server.Port());
    Json login = player.Ask({{"type", "C2S_reg_login"}, {"data", {{"crypt_info", identity}}}})["data"];
    if (login.contains("secret")) identity = {{"uid", login["uid"]}, {"secret", login["secret"]}};
    ASSERT_GE(login["basic"]["credit"], answered);
    ASSERT_LE(login["basic"]["credit"], sent);
    if (level > 0) {
      ASSERT_GE(login["preferences"]["level"], level);
    }

    for (int number = answered + 1; number <= sent; ++number) {
      ASSERT_EQ(player.Ask(Credit(number))["err"], nullptr);
      answered = number;
    }
    ASSERT_EQ(
        player.Ask({{"type", "C2S_info"}, {"data", {{"fields", {"basic"}}}}})["data"]["basic"]["credit"],
        sent);

    for (int i = 0; i < kBurst; ++i) {
      player.Send({{"type", "C2S_preferences"}, {"data", {{"level", ++sent}}}});
      player.Send(Credit(sent));
    }
    int answers = static_cast<int>(random() % kBurst);
    for (int i = 0; i < answers; ++i) {
      level = ++answered;
      ASSERT_EQ(player.Receive()["op"], std::to_string(answered));
    }
    server.Kill();
  }
}

// Whoever runs the server can say so at any time, and is told when it can't be.
TEST_F(Kill, LeavesOrdersToTheOperator) {
  const fs::path players = folder_ / "players.db";
  {
    Database database(players);
    database.Run("INSERT INTO players (uid, secret, invite_code, reg_time) VALUES ('a', 'b', 'c', 1)");
    for (int i = 0; i < 3; ++i)
      database.Run(
          "INSERT INTO orders (player, time, day, kind, price, amount, currency, country, provider, email) "
          "VALUES (1, 1, 1, 'cash', 10000, 1, 'USD', 'US', 'PayPal', 'ann@example.com')");
  }
  const fs::path said = folder_ / "said";
  const auto set = [&](int order, const std::string& status) {
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "velomir-server";
    return std::system((program.string() + " --database " + players.string() + " --order " +
                        std::to_string(order) + " --status " + status + " >" + said.string() + " 2>&1")
                           .c_str()) == 0;
  };
  {
    ServerProcess server(folder_, players);
    EXPECT_TRUE(set(1, "refused"));
    EXPECT_FALSE(set(1, "sent")) << "the price was given back";
    EXPECT_FALSE(set(9, "sent"));
    EXPECT_TRUE(set(2, "sent"));
    EXPECT_EQ(ReadFile(said),
              "Order 2 of ann@example.com (1 USD, PayPal) was \"in process\" and is \"sent\" now.\n");
    EXPECT_FALSE(set(2, "pending")) << "it would be sent again, or its price given back";
  }
  EXPECT_TRUE(set(2, "violation")) << "no server is running";
  EXPECT_EQ(Database(players).Row("SELECT usd FROM players")["usd"], 20000);
  EXPECT_TRUE(set(3, "paid"));
  EXPECT_FALSE(set(3, "refused")) << "its price would be given back to who has the money";
}

}  // namespace
}  // namespace velomir::server
