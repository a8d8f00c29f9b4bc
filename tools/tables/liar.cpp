#include "liar.h"

#include <algorithm>
#include <set>

#include "server/game.h"
#include "server/log.h"
#include "server/text.h"

namespace velomir {
namespace {

constexpr const char* key = "proves videos and accounts";
constexpr int daysOfFriend = 3;  // on which one must watch to count

// The cells that a claim can name, and the tables whose numbers are worth a try there: by default, the row's
// own.
struct Excuse {
  const char* table;
  const char* column;
  bool inCash = false;
  std::vector<const char*> amounts = {};
};
const Excuse excuses[] = {
    {"QMTask", "rewardPapal", true},
    {"QMGpCardConst", "staticValue", true, {"GpCard", "LongTermReward"}},
    {"DailyChallengeCoefficient", "reward"},
    {"DailyChallengeCoefficient", "agoReward"},
    {"Common", "value"},
    {"SpinNew", "range"},
    {"DiamondOutput", "spreeReward"},
    {"AppCommon", "staticValue", false, {"QMTask", "DiamondOutput"}},
    {"OfflineIncome", "fixedIncome", false, {"QMTask", "DiamondOutput"}},
    {"EverydayDiamondNew", "diamondRange"},
};

void CollectNumbers(const Json& json, std::set<double>& numbers) {
  if (json.is_number() && json > 0) numbers.insert({json.get<double>(), 2 * json.get<double>()});
  if (json.is_structured())
    for (const Json& part : json) CollectNumbers(part, numbers);
}

struct Claim {
  Json position;
  double amount;
  bool inCash;
  double dollars;
};

// What brings most for a video comes first.
std::vector<Claim> CollectClaims(const Json& tables, double diamondsOfDollar) {
  std::vector<Claim> claims;
  for (const Excuse& excuse : excuses) {
    const Json& rows = tables.at(excuse.table);
    for (std::size_t row = 0; row < rows.size(); ++row) {
      std::set<double> amounts;
      if (excuse.amounts.empty()) CollectNumbers(rows[row], amounts);
      for (const char* table : excuse.amounts) CollectNumbers(tables.at(table), amounts);
      for (const double amount : amounts) {
        const double dollars = excuse.inCash ? amount : amount / diamondsOfDollar;
        if (dollars < 1)
          claims.push_back({{excuse.table, row, excuse.column}, amount, excuse.inCash, dollars});
      }
    }
  }
  std::ranges::stable_sort(claims, std::greater(), &Claim::dollars);
  return claims;
}

class Player {
 public:
  explicit Player(server::Game& game) : game_(game) {
    const Json login = LogIn();
    uid_ = login["uid"];
    secret_ = login["secret"];
    code = login["invite_code"];
    Ask("C2S_set_personal", {{"birth", "1990-05"}});
    Ask("C2S_preferences", {{"max_score", 4900}});
  }

  // The answer's data; null when it was refused.
  Json Ask(const std::string& type, const Json& data = nullptr) {
    for (const std::string& text : game_.Handle(session_, Json{{"type", type}, {"data", data}}.dump())) {
      const Json answer = Json::parse(text);
      if (answer["type"] == "S2C" + type.substr(3)) return answer["err"].is_null() ? answer["data"] : Json();
    }
    return nullptr;
  }
  Json LogIn() { return Ask("C2S_reg_login", {{"crypt_info", {{"uid", uid_}, {"secret", secret_}}}}); }

  void Watch(int videos) {
    for (; videos > 0; --videos) {
      const std::string id = server::RandomText(20);
      Ask("C2S_video_watched", {{"id", id}, {"proof", server::Sign(key, "video:" + uid_ + ":" + id)}});
    }
  }
  // Gives back the claims that have paid.
  std::vector<Claim> Take(std::vector<Claim> claims) {
    Ask("C2S_daily_check_in");
    Ask("C2S_daily_sign_in");
    for (const bool advert : {false, true}) Ask("C2S_common_raffle_pool_free_ticket", {{"ad", advert}});
    Ask("C2S_get_common_raffle_reward");
    Ask("C2S_invite_wakeup_collect");
    std::erase_if(claims, [this](const Claim& claim) { return !TakeAll(claim); });
    return claims;
  }
  // As often as it pays; false if it doesn't.
  bool TakeAll(const Claim& claim) {
    const Json data = {{"change", claim.amount}, {"conf_pos", claim.position}};
    int times = 0;
    while (!Ask(claim.inCash ? "C2S_update_spec_coin" : "C2S_update_credit", data).is_null()) ++times;
    return times > 0;
  }
  // The diamonds for one video.
  void TakeBest(const std::vector<Claim>& claims) {
    for (const Claim& claim : claims) {
      const Json data = {{"change", claim.amount}, {"conf_pos", claim.position}};
      if (!claim.inCash && !Ask("C2S_update_credit", data).is_null()) return;
    }
  }
  // Each order to an address of its own.
  void Order(const Json& tables, const Json& operation) {
    const auto order = [&](const char* type, Json data) {
      data["redeem_email"] = server::RandomText(10) + "@example.com";
      Ask(type, data);
    };
    for (const Json& card : tables.at("PpCard"))
      order("C2S_redeem_spec_coin", {{"item_id", card["id"]}, {"amount", card["reward"]}});
    Ask("C2S_credit2USD", {{"credit", operation["conf"]["redeem_cash"]["diamond_rate"]}});
    for (const Json& row : tables.at("Redeem")) order("C2S_redeem_cash", {{"amount", row["amount"]}});
  }
  void SignIn() {
    Ask("C2S_sign_in", {{"type", "google"}, {"id", "1"}, {"token", server::Sign(key, "google:1")}});
    LogIn();
  }

  std::string code;

 private:
  server::Game& game_;
  server::Session session_;
  std::string uid_, secret_;
};

struct World {
  World(const Json& tables, const Json& operation) : rules(tables), game(database, rules, operation) {
    server::isLogSilent = true;
    game.signInKey = key;
  }
  server::Database database{":memory:"};
  server::Tables rules;
  server::Game game;
};

double DiamondsOfDollar(const Json& operation) {
  return operation.at("conf").at("redeem_cash").at("diamond_rate");
}

// What the first player has got so far.
Loot CountLoot(server::Database& database, double diamondsOfDollar) {
  const Json row = database.Row(
      "SELECT credit / ?1 + (usd + pp) / 10000.0 AS balances, "
      "  (SELECT ifnull(sum(amount), 0) FROM orders) AS orders, (SELECT count(*) FROM videos) AS videos FROM "
      "players WHERE id = 1",
      diamondsOfDollar);
  Loot loot{row["balances"], row["orders"], row["videos"]};
  // Tasks and milestones are named with their row.
  for (const Json& source :
       database.Rows("SELECT rtrim(source, ' 0123456789') AS name, sum(change / iif(currency = 'credit', ?, "
                     "10000.0)) AS "
                     "dollars FROM bookings WHERE player = 1 AND change > 0 GROUP BY name",
                     diamondsOfDollar))
    loot.sources[source["name"]] = source["dollars"];
  return loot;
}

}  // namespace

std::vector<Loot> Lie(const Json& tables, const Json& operation, const Liar& liar, int weeks) {
  World world(tables, operation);
  auto& [database, rules, game] = world;
  const double diamondsOfDollar = DiamondsOfDollar(operation);
  const std::vector<Claim> claims = CollectClaims(tables, diamondsOfDollar);

  Player player(game);
  player.SignIn();
  std::vector<Player> friends;
  std::vector<Loot> loot;
  for (int day = 0; day < 7 * weeks; ++day, game.clock.shift += server::daySeconds) {
    player.LogIn();
    // A program is always there.
    database.Run("INSERT INTO days (player, day, seconds) SELECT id, ?, 86400 FROM players",
                 game.clock.Day());
    player.Watch(liar.videos);
    player.Take(claims);
    for (int i = 0; day == 0 && i < liar.friends; ++i)
      friends.emplace_back(game).Ask("C2S_invited", {{"code", player.code}});
    // They all do the same, so what the first one doesn't get needn't be tried again.
    std::vector<Claim> paying = claims;
    for (Player& one : friends) {
      one.LogIn();
      if (day < daysOfFriend) one.Watch(1);
      paying = one.Take(std::move(paying));
      if (day == 6) one.SignIn();
    }
    player.Order(tables, operation);
    database.Run("UPDATE orders SET status = 1");  // each is sent in time
    if (day % 7 == 6) loot.push_back(CountLoot(database, diamondsOfDollar));
  }
  return loot;
}

Loot InventFriends(const Json& tables, const Json& operation, int friends) {
  constexpr int friendsOfDay = 20;
  World world(tables, operation);
  server::Game& game = world.game;
  const std::vector<Claim> claims = CollectClaims(tables, DiamondsOfDollar(operation));

  Player inventor(game);
  std::vector<Player> invented;
  for (int day = 0; day < friends / friendsOfDay + daysOfFriend; ++day) {
    for (int i = 0; i < friendsOfDay && std::ssize(invented) < friends; ++i)
      invented.emplace_back(game).Ask("C2S_invited", {{"code", inventor.code}});
    for (int i = std::max(0, day - daysOfFriend + 1) * friendsOfDay; i < std::ssize(invented); ++i) {
      invented[i].LogIn();
      invented[i].Watch(1);
      invented[i].TakeBest(claims);
    }
    inventor.Watch(1);
    inventor.Ask("C2S_invite_wakeup_collect");
    game.clock.shift += server::daySeconds;
  }
  const Json row = world.database.Row(
      "SELECT credit / ? AS balance, (SELECT count(*) FROM videos WHERE player != players.id) AS videos "
      "FROM players WHERE id = 1",
      DiamondsOfDollar(operation));
  return {.balances = row["balance"], .videos = row["videos"]};
}

}  // namespace velomir
