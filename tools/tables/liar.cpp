#include "liar.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <functional>
#include <limits>
#include <optional>

#include "phone.h"
#include "server/handlers.h"
#include "server/invitation.h"
#include "server/rewards.h"

namespace velomir {
namespace {

using server::Currency;
using server::Rule;

// What a request has to say before it brings anything. The others are sent without a word.
const std::map<std::string, std::vector<Json>> kWords = {
    {"C2S_daily_sign_in", {{{"extra", true}}, {{"extra", false}}}},
    {"C2S_common_raffle_pool_buy_ticket", {{{"price_type", 0}}}},
    {"C2S_common_raffle_pool_free_ticket", {{{"ad", false}}, {{"ad", true}}}},
};
// These bring nothing without the word of others, who pay for it.
const std::set<std::string> kPaidByOthers = {"C2S_offer_earned", "C2S_verify_token", "C2S_consume_IAP_item"};

class Player : public Phone {
 public:
  explicit Player(ServerWorld& world) : Phone(world), world_(&world) {}

  // What brings most comes first, and what is known to cost something is left. Gives back what wasn't
  // refused.
  std::vector<Deed> DoAll(std::vector<Deed>& deeds) {
    std::ranges::stable_sort(deeds, std::greater(), &Deed::dollars);
    std::vector<Deed> done;
    for (Deed& deed : deeds) {
      if (deed.dollars < 0) continue;
      bool isDone = false;
      for (const int daysAgo : {0, 1, 20}) isDone |= Do(deed, daysAgo);
      if (isDone) done.push_back(deed);
    }
    return done;
  }
  // The diamonds for one video.
  void DoBest(const std::vector<Deed>& deeds) {
    for (const Deed& deed : deeds)
      if (deed.type == "C2S_update_credit" && !deed.data.is_null() && Ask(deed.type, deed.data)) return;
  }

  // Those that were taken let the others come first from then on: they need the same active days.
  void OrderAll(std::vector<Deed>& orders) {
    std::ranges::stable_partition(orders,
                                  [this](const Deed& order) { return !Order(order.type, order.data); });
  }

 private:
  // As often as it pays, and learns what it brings. False when it was refused.
  bool Do(Deed& deed, int daysAgo) {
    constexpr int kMost = 1000;
    for (int i = 0; i < kMost; ++i) {
      const double before = CountWorth();
      const bool isRefused = !Ask(deed.type, deed.data, daysAgo);
      const double dollars = CountWorth() - before;
      if (isRefused && dollars <= 0) return i > 0;
      if (daysAgo == 0) deed.dollars = dollars;
      if (dollars <= 0) break;
    }
    return true;
  }
  double CountWorth() {
    return world_->database.Row("SELECT credit / ? + (usd + pp) / 10000.0 AS worth FROM players WHERE id = ?",
                                world_->diamondsOfDollar, session.player)["worth"];
  }

  ServerWorld* world_;
};

std::vector<Deed> ListOrders(const Json& tables, const Json& operation) {
  const ServerWorld world(tables, operation);
  std::vector<Deed> orders = {{"C2S_credit2USD", {{"credit", world.diamondsOfDollar}}}};
  for (const Json& card : tables.at("PpCard"))
    orders.push_back({"C2S_redeem_spec_coin", {{"item_id", card["id"]}, {"amount", card["reward"]}}});
  for (const Json& offer : operation.at("server").at("gifts"))
    for (const Json& gift : offer.at("gifts")) orders.push_back({"C2S_redeem", {{"id", gift["id"]}}});
  const double rate = world.game.conf["redeem_cash"]["USD_rate"];
  for (const Json& row : tables.at("Redeem"))
    orders.push_back({"C2S_redeem_cash", {{"amount", row["amount"].get<double>() * rate}}});
  return orders;
}

// What the first player has got so far.
Loot CountLoot(ServerWorld& world) {
  const Json row = world.database.Row(
      "SELECT credit / ?1 + (usd + pp) / 10000.0 AS balances, "
      "  (SELECT count(*) FROM videos) AS videos FROM players WHERE id = 1",
      world.diamondsOfDollar);
  Loot loot{.balances = row["balances"], .videos = row["videos"]};
  for (const Json& sent :
       world.database.Rows("SELECT currency, sum(amount) AS amount FROM orders GROUP BY currency"))
    loot.orders +=
        sent["amount"].get<double>() / world.game.rules["currencies"][sent["currency"]].get<double>();
  // Tasks are named with their target, milestones with their row.
  for (const Json& source : world.database.Rows(
           "SELECT rtrim(source, ' 0123456789') AS name, sum(change / iif(currency = 'credit', ?, "
           "10000.0)) AS dollars FROM bookings WHERE player = 1 AND change > 0 GROUP BY name",
           world.diamondsOfDollar))
    loot.sources[source["name"]] = source["dollars"];
  return loot;
}

// A liar with the friends whom they invent. These sign in to the liar's own account in the end, and others
// come.
class Gang {
 public:
  Gang(ServerWorld& world, const Liar& liar, std::vector<Deed> deeds, std::vector<Deed> orders)
      : world_(world), liar_(liar), deeds_(std::move(deeds)), orders_(std::move(orders)), player_(world) {
    player_.SignIn();
  }

  void Live(int day) {
    const int stay = liar_.isRich ? 30 : 7;
    player_.LogIn();
    // A program is always there.
    world_.database.Run("INSERT OR IGNORE INTO days (player, day) SELECT id, ? FROM players",
                        world_.game.clock.Day());
    player_.Watch(liar_.videos);
    if (liar_.isRich) world_.database.Run("UPDATE players SET credit = 4e8, usd = 4e8, pp = 4e8");
    liar_.isRich ? player_.OrderAll(orders_) : Earn();
    // An account takes in three a day.
    for (int i = 0; i < 3 && std::ssize(friends_) < liar_.friends; ++i) {
      friends_.push_back({Player(world_), day});
      friends_.back().player.Ask("C2S_invited", {{"code", player_.code}});
    }
    liar_.isRich ? LetFriendsOrder() : LetFriendsEarn(day);
    while (!friends_.empty() && day - friends_.front().firstDay >= stay - 1 &&
           friends_.front().player.SignIn())
      friends_.pop_front();
    world_.database.Run("UPDATE orders SET status = 1 WHERE status = 0");  // each is sent in time
  }

 private:
  void Earn() {
    player_.DoAll(deeds_);
    player_.OrderAll(orders_);
  }
  // Just what makes a friend count. They all do the same, so what the first one doesn't get needn't be tried
  // again.
  void LetFriendsEarn(int day) {
    std::vector<Deed> deeds = deeds_;
    for (auto& [one, firstDay] : friends_) {
      one.LogIn();
      if (day - firstDay < server::kDaysOfFriend) one.Watch(1);
      deeds = one.DoAll(deeds);
    }
  }
  // As much as the liar does.
  void LetFriendsOrder() {
    for (auto& [one, firstDay] : friends_) {
      one.LogIn();
      one.Watch(liar_.videos);
      std::vector<Deed> orders = orders_;
      one.OrderAll(orders);
    }
  }

  ServerWorld& world_;
  const Liar& liar_;
  std::vector<Deed> deeds_, orders_;
  Player player_;
  struct Friend {
    Player player;
    int firstDay;
  };
  std::deque<Friend> friends_;
};

// --- Claims

void CollectNumbers(const Json& json, std::set<double>& numbers) {
  constexpr double kMost = 1e6;
  if (json.is_number() && std::abs(json.get<double>()) < kMost)
    numbers.insert({json.get<double>(), 2 * json.get<double>()});
  if (json.is_structured())
    for (const Json& part : json) CollectNumbers(part, numbers);
}

// What the rules give to somebody who has done everything there is to do.
class ClaimFinder {
 public:
  ClaimFinder(const Json& tables, const Json& operation) : world_(tables, operation), player_(world_) {
    for (const auto& [name, rows] : tables.items())
      if (name != "FixedParty") CollectNumbers(rows, numbers_);
    DoEverything();
    for (const Currency currency : {Currency::credit, Currency::pp})
      for (const auto& [cell, rules] : server::RulesOf(currency))
        for (const Rule rule : rules) Try(currency, cell, rule);
  }

  std::vector<Deed> deeds;
  std::set<std::string> untried;  // cells for which no amount is known

 private:
  void DoEverything() {
    const int64_t today = world_.game.clock.Day();
    player_.session.regTime = 0;
    server::Database& database = world_.database;
    // The first days are worth the most.
    database.Run("UPDATE players SET login_days = 2");
    for (const int day : {-1, 0})
      database.Run("INSERT OR REPLACE INTO days (player, day, videos) VALUES (1, ?, 100000)", today + day);
    for (int i = 0; i < 100; ++i)
      database.Run(
          "INSERT INTO players (uid, secret, invite_code, reg_time, invited_by, befriended) "
          "VALUES (?1, '', ?1, 0, 1, 1)",
          std::to_string(i));
    // The balance was high and low today, so every row of the tables by balance holds.
    for (const char* currency : {"credit", "pp"})
      database.Run(
          "INSERT INTO bookings (player, time, day, currency, change, balance, source) "
          "VALUES (1, ?1, 0, ?2, ?3, ?3, '')",
          world_.game.clock.Now(), currency, int64_t{1} << 40);
  }

  void Try(Currency currency, const std::string& cell, Rule rule) {
    const std::size_t slash = cell.find('/');
    const std::string table = cell.substr(0, slash), column = cell.substr(slash + 1);
    std::map<std::string, std::map<int64_t, const server::TableRow*>> amounts;  // by the reward's name
    for (const server::TableRow& row : world_.rules.Rows(table))
      for (const double number : numbers_) {
        const int64_t change = server::ToUnits(currency, number);
        for (const std::string& name : Claim(rule, row, currency, change)) amounts[name][change] = &row;
      }
    if (amounts.empty()) untried.insert(cell);
    for (auto& [name, rows] : amounts) {
      const auto [most, row] = *rows.rbegin();
      rows[Raise(most, [&](int64_t change) { return Claim(rule, *row, currency, change).contains(name); })] =
          row;
      // A few: when the largest are used up, a day may leave room for smaller ones.
      int64_t last = std::numeric_limits<int64_t>::max();
      for (auto amount = rows.rbegin(); amount != rows.rend() && amount->first > 0; ++amount) {
        if (amount->first > last / 2 && !limited_.contains(amount->first)) continue;
        last = amount->first;
        Add(currency, last, {table, amount->second->Index(), column});
      }
    }
  }
  void Add(Currency currency, int64_t change, const Json& position) {
    const char* types[] = {"C2S_update_credit", "C2S_update_usd", "C2S_update_spec_coin"};
    const double amount = server::FromUnits(currency, change);
    deeds.push_back({types[static_cast<int>(currency)],
                     {{"change", amount}, {"conf_pos", position}},
                     currency == Currency::credit ? amount / world_.diamondsOfDollar : amount});
  }

  // The names of the rewards that the claim may mean.
  std::set<std::string> Claim(Rule rule, const server::TableRow& row, Currency currency, int64_t change) {
    server::Notices notices;
    const server::Request request{world_.game, player_.session, notices, nothing_};
    std::set<std::string> names;
    for (const server::Reward& reward : rule({request, row, currency, change})) {
      names.insert(reward.source);
      for (const auto& [amount, count] : reward.perDay) limited_.insert(amount);
    }
    return names;
  }
  // As far as a range goes.
  static int64_t Raise(int64_t amount, const std::function<bool(int64_t)>& isPaid) {
    for (int64_t step = amount; step > 0; step /= 2)
      while (isPaid(amount + step)) amount += step;
    return amount;
  }

  ServerWorld world_;
  Player player_;
  const Json nothing_ = Json::object();
  std::set<double> numbers_;
  std::set<int64_t> limited_;  // what is worth more comes less often
};

}  // namespace

Lies::Lies(const Json& tables, const Json& operation)
    : tables_(tables), operation_(operation), orders_(ListOrders(tables, operation)) {
  ClaimFinder claims(tables, operation);
  deeds_ = std::move(claims.deeds);
  untried_ = std::move(claims.untried);
  for (const auto& [type, work] : server::kHandlers) {
    using enum server::Work::Kind;
    const bool isEarning = work.kind != asks && work.kind != sets && work.handle != server::NotOffered;
    if (!isEarning || type == "C2S_reg_login" || kPaidByOthers.contains(type)) continue;
    const bool isOrder = std::ranges::count(orders_, type, &Deed::type);
    if ((work.kind == gives || work.kind == takes) && !isOrder) untried_.insert(type);
    const auto found = kWords.find(type);
    for (const Json& data : found == kWords.end() ? std::vector<Json>{nullptr} : found->second)
      deeds_.push_back({type, data, std::numeric_limits<double>::infinity()});
  }
}

std::vector<Loot> Lies::Tell(const Liar& liar) {
  ServerWorld world(tables_, operation_);
  Gang gang(world, liar, deeds_, orders_);
  std::vector<Loot> loot;
  for (int day = 0; day < 7 * liar.weeks; ++day) {
    gang.Live(day);
    if (day % 7 == 6) loot.push_back(CountLoot(world));
    world.game.clock.shift += server::kDaySeconds;
  }
  for (const std::string& type : world.taken) untried_.erase(type);
  return loot;
}

Loot Lies::InventFriends(int friends) {
  constexpr int kFriendsOfDay = 20;
  ServerWorld world(tables_, operation_);
  std::vector<Deed> deeds = deeds_;
  std::ranges::stable_sort(deeds, std::greater(), &Deed::dollars);

  Player inventor(world);
  std::vector<Player> invented;
  for (int day = 0; day < friends / kFriendsOfDay + server::kDaysOfFriend; ++day) {
    for (int i = 0; i < kFriendsOfDay && std::ssize(invented) < friends; ++i)
      invented.emplace_back(world).Ask("C2S_invited", {{"code", inventor.code}});
    for (int i = std::max(0, day - server::kDaysOfFriend + 1) * kFriendsOfDay; i < std::ssize(invented);
         ++i) {
      invented[i].LogIn();
      invented[i].Watch(1);
      invented[i].DoBest(deeds);
    }
    inventor.Watch(1);
    inventor.Ask("C2S_invite_wakeup_collect");
    world.game.clock.shift += server::kDaySeconds;
  }
  const Json row = world.database.Row(
      "SELECT credit / ? AS balance, (SELECT count(*) FROM videos WHERE player != players.id) AS videos "
      "FROM players WHERE id = 1",
      world.diamondsOfDollar);
  for (const std::string& type : world.taken) untried_.erase(type);
  return {.balances = row["balance"], .videos = row["videos"]};
}

}  // namespace velomir
