#include "years.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <list>
#include <map>
#include <ranges>
#include <stdexcept>
#include <vector>

#include "server_process.h"
#include "test_game.h"
#include "times.h"
#include "worst_messages.h"

namespace velomir::server {
namespace {

constexpr int kYears = 3, kDaysOfYear = 365;
constexpr int64_t kRegulars = 300, kGuests = 1'000'000;
constexpr int kTimes = 200;

void Ask(TestPlayer& player, const std::string& type, const Json& data) {
  const Json answer = player.Ask(type, data, RandomText(24));
  if (!answer["err"].is_null()) throw std::runtime_error(type + data.dump() + answer["err"].dump());
}

void Earn(TestPlayer& player, const std::string& currency, const Json& cell, const Json& change) {
  Ask(player, "C2S_update_" + currency, {{"change", change}, {"conf_pos", cell}});
}

void WatchVideo(TestPlayer& player) {
  const std::string id = RandomText(16);
  Ask(player, "C2S_video_watched",
      {{"scene", "Task"}, {"id", id}, {"proof", Sign("key", "video:" + player.uid + ":" + id)}});
}

// `row` is that of the day.
void PlayCard(TestGame& test, TestPlayer& player, int row) {
  Earn(player, "credit", OneRow("EverydayDiamondNew", row, "diamondRange"),
       test.tables.Rows("EverydayDiamondNew")[row].Cell("pushCoverReward"));
}

// Half an hour: see tools/tables/simulation.h.
void PlayDay(TestGame& test, TestPlayer& player, int day) {
  struct {
    const char* currency;
    Json cell;
    double change;
    int count;
  } const earned[] = {
      {"credit", OneRow("AppCommon", 1, "staticValue"), 200, 5},
      {"credit", OneRow("SpinNew", 0, "range"), 200, 2},
      {"credit", OneRow("OfflineIncome", 2, "fixedIncome"), 288, 1},
      {"spec_coin", OneRow("GpCard", 0, "rewardRange"), 0.01, 2},
      {"spec_coin", OneRow("QMTask", 0, "rewardPapal"), 0.01, 1},
      {"spec_coin", OneRow("QMTask", 4, "rewardPapal"), 0.01, 1},
  };
  test.PassDays(1);
  player.LogIn();
  player.Play(60);
  player.Send("C2S_preferences", {{"max_score", 2000}});
  Ask(player, "C2S_daily_sign_in", Json::object());
  Ask(player, "C2S_common_raffle_pool_free_ticket", {{"ad", false}});
  for (int i = 0; i < 200; ++i) PlayCard(test, player, day > 0);
  for (int i = 0; i < 3; ++i) WatchVideo(player);
  for (const auto& [currency, cell, change, count] : earned)
    for (int i = 0; i < count; ++i) {
      WatchVideo(player);
      Earn(player, currency, cell, change);
    }
  test.game.Commit();
}

double SizeOf(Database& database) {
  return 4096e-6 * database.Row("PRAGMA page_count")["page_count"].get<double>();
}

// Others who have done day by day what the first player has done.
void AddOthers(Database& database) {
  database.Rows("PRAGMA journal_mode = OFF");
  database.Rows("PRAGMA cache_size = -500000");
  static std::list<std::string> statements;  // which the database knows by their address
  const Json tables = database.Rows(
      "SELECT name FROM sqlite_schema WHERE type = 'table' AND (name = 'players' OR sql LIKE '%player "
      "INTEGER%') "
      "ORDER BY name != 'players'");
  for (const Json& table : tables) {
    const std::string name = table["name"];
    std::string columns, values;
    for (const Json& column :
         database.Rows(statements.emplace_back("PRAGMA table_info(" + name + ")").c_str())) {
      const std::string one = column["name"], type = column["type"];
      const bool isOwn = one == "player" || (name == "players" && one == "id");
      const bool isName = one == "uid" || one == "invite_code" || (one == "id" && type == "TEXT");
      const bool isCounted = name == "players" && (one == "videos" || one == "active_days");  // by triggers
      if (isCounted || (one == "id" && !isOwn && !isName)) continue;  // the next number
      columns += (columns.empty() ? "" : ", ") + one;
      values += (values.empty() ? "" : ", ") + (isOwn ? "i" : isName ? one + " || i" : one);
    }
    const char* own = name == "players" ? "id" : "player";
    database.Run(
        statements
            .emplace_back("INSERT INTO " + name + " (" + columns + ") SELECT " + values + " FROM " + name +
                          " CROSS JOIN (WITH RECURSIVE n (i) AS (SELECT 2 UNION ALL SELECT i + 1 FROM n "
                          "WHERE i <= ?) SELECT i FROM n) WHERE " +
                          own + " = 1")
            .c_str(),
        kRegulars);
  }
}

// Who came once, and never again.
void AddGuests(Database& database, int64_t season) {
  database.Run(
      "INSERT INTO players (uid, secret, invite_code, reg_time, login_day, login_days) "
      "WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ?) "
      "SELECT 'guest' || i, 'secret', 'code' || i, 1700000000, 1, 1 FROM n",
      kGuests);
  for (const int64_t past : {0, 1})
    database.Run(
        "INSERT OR IGNORE INTO scores SELECT ?, id, 500 + abs(random() % 5000) / 5 * 5, id FROM players",
        season - past);
}

template<class Work>
void Time(const char* name, const Work& work) {
  Times times;
  for (int i = 0; i < kTimes; ++i) times.Take([&] { work(i); });
  times.Print(name);
}

// Each of them asks for the first time since the server has started.
void MeasureMessages(TestGame& test, const TestPlayer& first) {
  std::vector<TestPlayer> players;
  Time("a newcomer's login", [&](int) { players.emplace_back(test); });
  Time("their played card", [&](int i) { PlayCard(test, players[i], 0); });
  for (int i = 0; i < kTimes; ++i) {
    players[i].uid = first.uid + std::to_string(i + 2);
    players[i].secret = first.secret;
  }
  Time("a regular's login", [&](int i) { players[i].LogIn(); });
  Time("their played card", [&](int i) { PlayCard(test, players[i], 1); });
  Time("ranking", [&](int i) { players[i].Ask("C2S_ranking_v2"); });
  Time("a better score", [&](int i) { players[0].Send("C2S_preferences", {{"max_score", 2001 + i}}); });
  Time("a new best player", [&](int i) { players[0].Send("C2S_preferences", {{"max_score", 3000 + i}}); });
}

double ProcessorTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Beside somebody else who asks for their balances, which says how fast the machine is. Of several times the
// shortest counts: others may need the processor, too.
void MeasureDearest(TestGame& test, const TestPlayer& regular) {
  constexpr int kRounds = 3;
  constexpr size_t kShown = 10;
  TestPlayer honest(test);
  WorstMessages messages(test, regular);
  std::map<std::string, double> times;
  double beside = std::numeric_limits<double>::max();
  const auto measure = [](double& shortest, const WorstMessages::Sending& send) {
    const double start = ProcessorTime();
    send();
    shortest = std::min(shortest, ProcessorTime() - start);
  };
  for (int round = 0; round < kRounds; ++round)
    messages.Send([&](const std::string& what, const WorstMessages::Sending& send) {
      measure(beside, [&] { honest.Basic(); });
      measure(times.emplace(what, std::numeric_limits<double>::max()).first->second, send);
    });
  std::vector<std::pair<double, std::string>> dearest;
  for (const auto& [what, time] : times) dearest.emplace_back(time, what);
  std::ranges::sort(dearest, std::greater<>());
  fmt::print("The dearest of {} messages that programs may send:\n", dearest.size());
  for (const auto& [time, what] : dearest | std::views::take(kShown))
    fmt::print("{:6.2f} ms, as long as {:3.0f} questions for the balances: {}\n", time, time / beside, what);
}

}  // namespace

void MeasureYears() {
  const auto folder = std::filesystem::temp_directory_path() / ("velomir-years-" + std::to_string(getpid()));
  {
    TestGame test(folder / "players.db", ReadJsonFile(BuiltAssets() / "tables.json"),
                  ReadJsonFile(BuiltAssets() / "operation.json"));
    TestPlayer player(test);
    player.StateAge();
    for (int year = 0; year < kYears; ++year) {
      const double before = SizeOf(test.database);
      for (int day = 0; day < kDaysOfYear; ++day) PlayDay(test, player, year * kDaysOfYear + day);
      fmt::print("A regular player's year {} took {:.2f} MB\n", year + 1, SizeOf(test.database) - before);
    }
    AddOthers(test.database);
    AddGuests(test.database, (test.game.clock.Day() + 3) / 7);
    fmt::print("With {} such players and {} guests, {:.0f} MB:\n", kRegulars, kGuests, SizeOf(test.database));
    test.PassDays(1);
    MeasureMessages(test, player);
    MeasureDearest(test, player);
  }
  Time("start", [&](int) { ServerProcess server(BuiltAssets(), folder / "players.db"); });
  std::filesystem::remove_all(folder);
}

}  // namespace velomir::server
