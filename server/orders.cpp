#include "server/orders.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "server/handlers.h"
#include "server/info.h"
#include "server/text.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

// Each may follow those before it. Whoever has the money never gets the price back, too, nor is sent it
// again.
struct OrderStatus {
  int64_t number;
  std::string_view name;
};
constexpr OrderStatus kOrderStatuses[] = {{0, "in process"}, {2, "pending"},    {1, "sent"},
                                          {-2, "refused"},   {-1, "violation"}, {3, "paid"}};

std::string Email(const Request& request) {
  std::string email = request.Text("redeem_email");
  if (!IsEmail(email)) throw Refusal("Email_Wrong");
  request.Db().Run("UPDATE players SET redeem_email = ? WHERE id = ?", email, request.Player());
  return email;
}

// Addresses that differ in case or in what follows a plus lead to the same one.
std::string MailboxOf(std::string email) {
  std::transform(email.begin(), email.end(), email.begin(),
                 [](unsigned char sign) { return std::tolower(sign); });
  const size_t at = std::min(email.rfind('@'), email.size());
  return email.substr(0, std::min(email.find('+'), at)) + email.substr(at);
}

// Many accounts of one person would be paid many times.
bool IsSomebodyElses(const Request& request, const std::string& mailbox) {
  return !request.Db()
              .Row("SELECT id FROM valid_orders WHERE mailbox = ? AND day = ? AND player != ?", mailbox,
                   request.Today(), request.Player())
              .is_null();
}

// Whenever the phone says that it was ordered: else cards and addresses of past days could be had again.
void CheckToday(const Request& request, const Order& order, const std::string& mailbox) {
  if (order.perDay > 0 && CountOrdersToday(request, order.kind, order.item) >= order.perDay)
    throw Refusal("Card_Gone", {request.UntilNextDay()});
  if (IsSomebodyElses(request, mailbox)) throw Refusal("Address_Used", {request.UntilNextDay()});
}

// Within which an order is sent, as the game tells before it.
int64_t DaysUntilDue(const Request& request, const Order& order) {
  if (order.kind != std::string_view("PP")) return std::llround(request.Rules().Constant("orderDays"));
  return request.Rules().FindId("PpCard", order.item)->Whole("orderPendingTime");
}

// As the game describes them (app/cashout/redeem_offer.cpp).
void CheckTerms(const Request& request, const Order& order) {
  const std::string terms =
      fmt::format("{} {} {:.2f} for {} diamonds and {} active days, within {} days", order.provider,
                  order.currency, order.amount, order.paidIn == Currency::credit ? order.price : 0,
                  order.activeDays, DaysUntilDue(request, order));
  if (request.terms != terms) throw OfferChanged("Offer_Changed", terms);
}

void CheckActiveDays(const Request& request, int64_t needed) {
  const int64_t free = FreeActiveDays(request);
  if (free < needed) throw Refusal("Not_Enough_Days", {WriteNumber(needed), WriteNumber(free)});
}

}  // namespace

Refusal OfferChanged(const std::string& reason, Json newTerms, std::vector<std::string> parts) {
  Refusal refusal(reason, std::move(parts));
  refusal.data = {{"new_terms", std::move(newTerms)}};
  return refusal;
}

void Place(const Request& request, const Order& order) {
  CheckTerms(request, order);
  CheckActiveDays(request, order.activeDays);
  const std::string email = Email(request), mailbox = MailboxOf(email);
  CheckToday(request, order, mailbox);
  if (order.price > 0) Book(request, {order.paidIn, -order.price, std::string("redeemed ") + order.kind});
  request.Db().Run(
      "INSERT INTO orders (player, time, day, kind, item, price, amount, currency, country, provider, "
      "type, email, mobile, mailbox, active_days, needed_videos, needed_days, due) "
      "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
      request.Player(), request.Now(), request.Today(), order.kind, order.item, order.price, order.amount,
      order.currency, order.country, order.provider, order.type, email, request.Text("mobile"), mailbox,
      order.activeDays, order.neededVideos, order.neededDays,
      request.Now() + DaysUntilDue(request, order) * kDaySeconds);
  // This device learns of it with the answer, the player's others with their next heartbeat.
  request.Db().Run("UPDATE players SET order_news = order_news + 1 WHERE id = ?", request.Player());
  TellBalance(request, order.paidIn);
  TellOrders(request);
}

int64_t CountOrdersToday(const Request& request, const std::string& kind, int64_t item) {
  return request.Db().Row("SELECT count(*) AS n FROM orders WHERE kind = ? AND item = ? AND day = ?", kind,
                          item, request.Today())["n"];
}

// The price comes back with the status, whoever sets it: "refused_order_gives_back" in schema.cpp books it.
std::string SetStatus(Database& database, const Json& order) {
  const std::string& status = order.at("status").get_ref<const std::string&>();
  const OrderStatus* const next = std::ranges::find(kOrderStatuses, status, &OrderStatus::name);
  if (next == std::end(kOrderStatuses))
    throw std::runtime_error("No order is \"" + status + "\"; see --help.");
  const int64_t id = order.at("id");
  const Json held =
      database.Row("SELECT status, email, amount, currency, provider FROM orders WHERE id = ?", id);
  if (held.is_null()) throw std::runtime_error("There is no such order.");
  const OrderStatus* const last =
      std::ranges::find(kOrderStatuses, held["status"].get<int64_t>(), &OrderStatus::number);
  const std::string whose = fmt::format("Order {} of {} ({} {}, {})", id, held["email"].get<std::string>(),
                                        held["amount"].get<double>(), held["currency"].get<std::string>(),
                                        held["provider"].get<std::string>());
  if (next < last)
    throw std::runtime_error(
        fmt::format("{} is \"{}\" already. It can't be \"{}\" any more.", whose, last->name, status));
  database.Run("UPDATE orders SET status = ?, reason = ? WHERE id = ?", next->number,
               order.at("reason").get<std::string>(), id);
  return fmt::format("{} was \"{}\" and is \"{}\" now.", whose, last->name, status);
}

// A few with each message: when nobody has sent any for long, there can be thousands.
void ReturnLateOrders(const Request& request) {
  request.Db().Run(
      "UPDATE orders SET status = -2, reason = ? WHERE id IN "
      "(SELECT id FROM orders WHERE status IN (0, 2) AND due <= ? ORDER BY due LIMIT ?)",
      request.Rules().Write("Order_Late"), request.Now(), Most::lateOrders);
}

int64_t FreeActiveDays(const Request& request) {
  const int64_t taken =
      request.Db().Row("SELECT ifnull(sum(active_days), 0) AS days FROM valid_orders WHERE player = ?",
                       request.Player())["days"];
  return std::max<int64_t>(ActiveDays(request) - taken, 0);
}

int64_t ActiveDaysFor(const Tables& tables, double dollars) {
  return std::llround(dollars * tables.Constant("diamondRedeemCondition"));
}

void TellOrders(const Request& request) {
  const int64_t news =
      request.Db().Row("SELECT order_news FROM players WHERE id = ?", request.Player())["order_news"];
  if (std::exchange(request.session.orderNews, news) == news) return;
  request.TellAfter("S2C_video_watched", VideoCounts(request));
  request.TellAfter("S2C_info",
                    InfoSections(request, {"basic", "personal", "gifts", "redeem_cashes", "paypal_trial"}));
  request.TellAfter("S2C_redeem_history", RedeemHistory(request));
}

}  // namespace velomir::server
