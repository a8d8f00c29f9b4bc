#include "life.h"

#include <cmath>

#include "operation.h"
#include "phone.h"

namespace velomir {
namespace {

class Customer {
 public:
  Customer(const Json& tables, const Json& operation, int age)
      : world_(tables, operation), phone_(world_, age) {}

  bool HasGifts() { return (*phone_.Ask("C2S_info", {{"fields", {"basic"}}}))["basic"]["gifts_switch"]; }

  void Visit(int day, double cash, double diamonds, int videos) {
    Watch(videos);
    world_.database.Run("UPDATE players SET pp = pp + ?, credit = credit + ?",
                        int64_t{std::llround(cash * 10000)}, int64_t{std::llround(diamonds)});
    OrderCards(day, videos);
    OrderPayment();
    world_.database.Run("UPDATE orders SET status = 1 WHERE status = 0");  // each is sent in time
  }
  void Sleep() { world_.game.clock.shift += server::kDaySeconds; }

  Life life;

 private:
  // With the first one, the server notes how many make the day an active one. The others only count.
  void Watch(int videos) {
    if (videos <= 0) return;
    phone_.Watch(1);
    world_.database.Run("UPDATE days SET videos = videos + ? WHERE day = ?", videos - 1,
                        world_.game.clock.Day());
  }
  bool HasCash(double dollars) {
    return world_.database.Row("SELECT pp / 10000.0 AS pp FROM players")["pp"] >= dollars;
  }

  // In turn. As soon as there is the money for one, players make a day an active one for it.
  void OrderCards(int day, int videosToday) {
    for (const server::TableRow& row : world_.rules.Rows("PpCard")) {
      const double reward = row.Number("reward");
      if (row.Index() < had_) continue;
      if (!HasCash(reward)) return;
      if (life.cards.size() == had_) {
        life.cards.push_back({.earned = day});
        Watch(static_cast<int>(world_.rules.Constant("videosOfActiveDay")) - videosToday);
      }
      Life::Card& card = life.cards.back();
      card.refused = day - card.earned;
      if (!phone_.Order("C2S_redeem_spec_coin", {{"item_id", row.Id()}, {"amount", reward}})) {
        card.reason = phone_.refusal;
        return;
      }
      life.cash.paidOut += reward;
      ++had_;
    }
  }

  void OrderPayment() {
    while (phone_.Ask("C2S_credit2USD", {{"credit", world_.diamondsOfDollar}})) {
    }
    const double dollars = world_.rules.Rows("Redeem").front().Number("amount");
    const double amount = dollars * world_.game.conf["redeem_cash"]["USD_rate"].get<double>();
    if (phone_.Order("C2S_redeem_cash", {{"amount", amount}})) life.diamonds.paidOut += dollars;
  }

  ServerWorld world_;
  Phone phone_;
  std::size_t had_ = 0;  // cards
};

}  // namespace

Life Live(const Document& document, const Json& operation, const Kind& kind, int days) {
  Json there = operation;
  if (kind.isAbroad) there["server"]["gift_regions"].clear();
  Customer customer(document.json, there, kind.age);
  Habit habit = kind.habit;
  habit.hasCash = customer.HasGifts();
  Income last;
  int day = 0;
  for (const Income& income : Follow(document, operation, habit, days)) {
    if (day++ % habit.interval == 0)
      customer.Visit(day, income.dollars - last.dollars, income.diamonds - last.diamonds,
                     static_cast<int>(income.videos - last.videos));
    customer.Sleep();
    last = income;
  }
  customer.life.cash.promised = last.dollars;
  customer.life.diamonds.promised = habit.hasCash ? last.diamonds / DiamondsOfDollar(operation) : 0;
  customer.life.videos = last.videos;
  return std::move(customer.life);
}

}  // namespace velomir
