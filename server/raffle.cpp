#include <cmath>

#include "server/balances.h"
#include "server/events.h"
#include "server/gifts.h"
#include "server/handlers.h"
#include "server/videos.h"

// Players hold tickets in a draw. When its pool is full the sale stops, and a little later each ticket is
// drawn by itself: its chances are those of `reward`, whoever else takes part. A player gets the best prize
// drawn.

namespace velomir::server {
namespace {

constexpr int64_t kDollars = 3;

// The prizes from the first place down, as positions in `reward`.
constexpr int kPlaces[] = {1, 0, 2};

// None if there are fewer.
const Json* PrizeOf(const Request& request, int place) {
  const Json& rewards = request.game.conf["reward"];
  const size_t position = kPlaces[place];
  return position < rewards.size() ? &rewards[position] : nullptr;
}

// That one ticket wins it.
double ChanceOf(const Request& request, int place) {
  const Json* prize = PrizeOf(request, place);
  return prize ? (*prize)["probability"].get<double>() : 0;
}

struct Draw {
  int64_t id;
  int64_t revealTime;
};

int64_t CountTickets(const Request& request, int64_t draw, int64_t player = 0) {
  return request.Db().Row(
      "SELECT ifnull(sum(tickets), 0) AS n FROM tickets WHERE draw = ?1 AND (?2 = 0 OR player = ?2)", draw,
      player)["n"];
}

// -1 when no ticket wins.
int DrawPlace(const Request& request, int64_t tickets) {
  int best = std::size(kPlaces);
  for (; tickets > 0; --tickets) {
    double drawn = request.game.chance();
    for (int place = 0; place < best; ++place) {
      drawn -= ChanceOf(request, place);
      if (drawn < 0) best = place;
    }
  }
  return best < static_cast<int>(std::size(kPlaces)) ? best : -1;
}

void Reveal(const Request& request, const Draw& draw) {
  for (const Json& row : request.Db().Rows(
           "SELECT player, sum(tickets) AS tickets FROM tickets WHERE draw = ? GROUP BY player", draw.id)) {
    int place = DrawPlace(request, row["tickets"]);
    if (place < 0) continue;
    const Json& prize = *PrizeOf(request, place);
    request.Db().Run(
        "INSERT INTO prizes (draw, player, place, type, value, tickets, time) VALUES (?, ?, ?, ?, ?, ?, ?)",
        draw.id, row["player"].get<int64_t>(), place + 1, prize["type"].get<int64_t>(),
        prize["value"].get<int64_t>(), row["tickets"].get<int64_t>(), draw.revealTime);
  }
}

// The draw whose tickets are on sale, or whose winners are about to be drawn.
Draw CurrentDraw(const Request& request) {
  Json row = request.Db().Row("SELECT id, reveal_time FROM draws ORDER BY id DESC LIMIT 1");
  if (!row.is_null()) {
    Draw draw{row["id"], row["reveal_time"]};
    if (draw.revealTime == 0 || draw.revealTime > request.Now()) return draw;
    Reveal(request, draw);
  }
  request.Db().Run("INSERT INTO draws DEFAULT VALUES");
  return {request.Db().LastId(), 0};
}

void AddTickets(const Request& request, const Draw& draw, const std::string& source, int64_t tickets) {
  request.Db().Run("INSERT INTO tickets VALUES (?, ?, ?, ?, ?, ?)", draw.id, request.Player(), source,
                   tickets, request.Day(), request.Moment());
  // Old ones only say when the player took them.
  request.Db().Run("DELETE FROM tickets WHERE player = ? AND source = ? AND day < ? AND draw < ?",
                   request.Player(), source, request.Today() - kClaimedDays, draw.id);
  if (draw.revealTime == 0 && CountTickets(request, draw.id) >= request.game.rules["raffle_pool"])
    request.Db().Run("UPDATE draws SET reveal_time = ? WHERE id = ?",
                     request.Now() + request.game.rules["raffle_reveal_seconds"].get<int64_t>(), draw.id);
}

Draw OpenDraw(const Request& request) {
  Draw draw = CurrentDraw(request);
  if (draw.revealTime != 0) throw Refusal("Raffle_Drawing");
  return draw;
}

// How often the player took tickets from one source today, and the last time at all.
EventCount CountSource(const Request& request, const char* source) {
  Json row = request.Db().Row(
      "SELECT count(CASE WHEN day = ?1 THEN 1 END) AS today, count(*) AS ever, "
      "ifnull(max(iif(time <= ?4, time, 0)), 0) AS last FROM tickets WHERE player = ?2 AND source = ?3",
      request.Day(), request.Player(), source, request.Moment());
  return {row["today"], row["ever"], row["last"]};
}

int64_t CountBought(const Request& request, const Draw& draw, int64_t offer) {
  return request.Db().Row("SELECT count(*) AS n FROM tickets WHERE draw = ? AND player = ? AND source = ?",
                          draw.id, request.Player(), std::to_string(offer))["n"];
}

// What the shop shows: each purchase of an offer makes the next one cheaper.
int64_t PriceOf(const Request& request, const Json& offer, int64_t bought) {
  const Json& conf = request.game.conf;
  float discount =
      std::min(conf["sale_rate"].get<float>() * static_cast<float>(bought), conf["sale_max"].get<float>());
  constexpr double kInexact = 0.001;
  return static_cast<int64_t>(
      std::ceil((1 - static_cast<double>(discount)) * offer["price"].get<double>() - kInexact));
}

Json OldestPrize(const Request& request) {
  return request.Db().Row(
      "SELECT id, place, type, value FROM prizes WHERE player = ? AND collected = 0 ORDER BY id LIMIT 1",
      request.Player());
}

// Chances that the best prize is that of each place. The client shows their double.
Json Chances(const Request& request, int64_t tickets) {
  Json chances = Json::object();
  double better = 0;  // chance of one ticket to win a better prize
  for (int place = 0; place < static_cast<int>(std::size(kPlaces)); ++place) {
    double next = better + ChanceOf(request, place);
    auto count = static_cast<double>(tickets);
    chances["reward" + std::to_string(place + 1)] =
        (std::pow(1 - better, count) - std::pow(1 - next, count)) / 2;
    better = next;
  }
  return chances;
}

}  // namespace

Json RaffleState(const Request& request) {
  Draw draw = CurrentDraw(request);
  int64_t tickets = CountTickets(request, draw.id, request.Player());
  double pool = request.game.rules["raffle_pool"];
  EventCount adverts = CountSource(request, "advert");
  bool freeWaits = draw.revealTime == 0 && CountSource(request, "free").today == 0;
  Json state = {
      {"ticket", tickets},
      {"progress", std::min(static_cast<double>(CountTickets(request, draw.id)) / pool, 1.0)},
      {"is_free", freeWaits ? 1 : 0},
      {"reveal_time", draw.revealTime},
      {"now", request.Now()},
      {"probability", Chances(request, tickets)},
      {"last_ad_buy_time", adverts.lastTime},
      {"ad_lefts", std::max<int64_t>(request.game.conf["ad_cnt"].get<int64_t>() - adverts.today, 0)},
      {"rank", 0},
      {"last_reward", 0},
      {"credit", 0},
      {"USDs", 0},
      {"reward_type", 0}};
  for (int64_t offer = 0; offer < 3; ++offer)
    state["cur_buy_cnt" + std::to_string(offer)] = CountBought(request, draw, offer);
  if (Json prize = OldestPrize(request); !prize.is_null()) {
    state.update({{"rank", prize["place"]}, {"last_reward", 1}, {"reward_type", prize["type"]}});
    state[prize["type"] == kDollars ? "USDs" : "credit"] = prize["value"];
  }
  return state;
}

// Who has won what. The latest draw comes last, and its best prize after the others.
Json RaffleHistory(const Request& request) {
  CurrentDraw(request);
  Json history = request.Db().Rows(
      "SELECT draw AS NO, iif(isPublic, first_name, invented_name) AS name, iif(isPublic, icon, '') AS icon, "
      "  ? AS country, time AS revealed_time, tickets AS ticket, value AS price, type "
      "FROM (SELECT prizes.*, first_name, invented_name, icon, "
      "    birth < ? AND EXISTS (SELECT 1 FROM known_players WHERE id = player) AS isPublic "
      "  FROM prizes JOIN players ON players.id = player ORDER BY prizes.id DESC LIMIT 50) "
      "ORDER BY NO, place DESC",
      request.game.rules["country"].get<std::string>(), MonthOfMinors(request));
  return {{"history", history}};
}

Json BuyTickets(const Request& request) {
  CheckGifts(request, "Raffle");
  const Json& shop = request.game.conf["shop"];
  int64_t index = request.Whole("price_type", -1);
  if (index < 0 || index >= static_cast<int64_t>(shop.size())) throw Refusal("Offer_Unknown");
  Draw draw = OpenDraw(request);
  int64_t price = PriceOf(request, shop[index], CountBought(request, draw, index));
  // A new draw begins with the full price.
  CheckPrice(request, price);
  Book(request, {Currency::credit, -price, "raffle tickets"});
  AddTickets(request, draw, std::to_string(index), shop[index]["tickets"]);
  TellBalance(request, Currency::credit);
  return Json::object();
}

Json FreeTicket(const Request& request) {
  CheckGifts(request, "Raffle");
  const Json& conf = request.game.conf;
  // The sale may have ended on the way, and both are the player's all the same.
  const Draw draw = CurrentDraw(request);
  if (!request.Flag("ad")) {
    if (CountSource(request, "free").today > 0) throw Refusal("Raffle_Free_Taken");
    AddTickets(request, draw, "free", conf["daily_free"]);
    return Json::object();
  }
  if (!request.IsLate() && CountSource(request, "advert").today >= kMostShown * conf["ad_cnt"].get<int64_t>())
    throw Refusal("Raffle_Videos_Taken", {request.UntilNextDay()});
  NeedVideo(request);
  AddTickets(request, draw, "advert", 1);
  return Json::object();
}

// What a phone has kept is for the prize that it has shown. Another phone may have fetched that since.
Json CollectPrize(const Request& request) {
  const Json prize = request.Db().Row(
      "SELECT id, type, value, collected FROM prizes WHERE player = ? AND (collected = 0 OR collected > ?) "
      "ORDER BY id LIMIT 1",
      request.Player(), request.IsLate() ? request.Moment() : request.Now());
  if (prize.is_null() || prize["collected"] != 0) throw Refusal("Raffle_No_Prize");
  request.Db().Run("UPDATE prizes SET collected = ? WHERE id = ?", request.Now(), prize["id"].get<int64_t>());
  Currency currency = prize["type"] == kDollars ? Currency::usd : Currency::credit;
  Book(request, {currency, ToUnits(currency, prize["value"]), "raffle prize"});
  TellBalance(request, currency);
  return Json::object();
}

}  // namespace velomir::server
