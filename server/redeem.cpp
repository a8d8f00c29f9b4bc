#include <algorithm>
#include <cmath>

#include "server/gifts.h"
#include "server/google_play.h"
#include "server/handlers.h"
#include "server/info.h"
#include "server/orders.h"
#include "server/text.h"
#include "server/trial.h"
#include "server/videos.h"

// Players turn what they earned into gift cards and payments. Whoever runs the server sends them and sets
// their status in the database.

namespace velomir::server {

Json GiftList(const Request& request) {
  std::string country = request.Text("country");
  Json providers = Json::array();
  for (const Json& offer : request.game.rules["gifts"])
    if (offer["country"] == country)
      providers.push_back({{"provider", offer["provider"]}, {"gifts", offer["gifts"]}});
  return {{"country", country}, {"gift_list", providers}};
}

// The player's own first.
Json GiftCountries(const Request& request) {
  Json countries = Json::array();
  for (const Json& offer : request.game.rules["gifts"])
    if (!std::count(countries.begin(), countries.end(), offer["country"]))
      countries.push_back(offer["country"]);
  std::stable_partition(countries.begin(), countries.end(),
                        [&](const Json& country) { return country == request.game.rules["country"]; });
  return {{"countries", countries}};
}

Json RedeemGift(const Request& request) {
  CheckGifts(request);
  int64_t id = request.Whole("id");
  if (id == 0) return OrderGooglePlayCard(request), Json::object();
  for (const Json& offer : request.game.rules["gifts"])
    for (const Json& gift : offer["gifts"]) {
      if (gift["id"] != id) continue;
      Place(request, {"gift", id, Currency::credit, gift["credit"], gift["amount"], gift["currency"],
                      offer["country"], offer["provider"], gift["type"], gift["active_days"]});
      return Json::object();
    }
  throw OfferChanged("Gift_Card_Unknown");
}

// Dollars for a payment of an amount that the table "Redeem" offers, or the trial card, which costs nothing.
Json RedeemCash(const Request& request) {
  CheckGifts(request);
  const Json& conf = request.game.conf["redeem_cash"];
  const double rate = conf["USD_rate"];
  // In the player's currency, as the game shows it.
  const double amount = std::round(request.Number("amount") * 100) / 100;
  auto isAmount = [&](double dollars) { return std::abs(dollars * rate - amount) < 0.0051; };
  Order order{"cash", 0, Currency::usd, 0, amount, conf["currency_code"], conf["country"], "PayPal"};
  if (request.Flag("paypal_trial")) {
    int64_t worth = request.game.conf["paypal_trial"]["first_redeem_usd"];
    if (worth <= 0 || !isAmount(static_cast<double>(worth))) throw OfferChanged("Amount_Unknown");
    CheckTrial(request);
  } else {
    const Table& offers = request.Rules().Rows("Redeem");
    auto offer = std::find_if(offers.begin(), offers.end(),
                              [&](const TableRow& row) { return isAmount(row.Number("amount")); });
    if (offer == offers.end()) throw OfferChanged("Amount_Unknown");
    order.activeDays = ActiveDaysFor(request.Rules(), offer->Number("amount"));
    order.item = offer->Id();
    order.price = ToUnits(Currency::usd, offer->Number("amount"));
  }
  Place(request, order);
  return Json::object();
}

// Whole dollars for credits, at the rate that the login told.
Json ExchangeCredits(const Request& request) {
  int64_t credit = request.Whole("credit");
  int64_t rate = request.game.conf["redeem_cash"]["diamond_rate"];
  if (credit <= 0 || credit % rate != 0) throw Refusal("Exchange_Wrong");
  if (request.Number("USD") > static_cast<double>(credit / rate)) throw Refusal("Price_Changed");
  Book(request, {Currency::credit, -credit, "exchanged"});
  int64_t balance =
      Book(request, {Currency::usd, ToUnits(Currency::usd, static_cast<double>(credit / rate)), "exchanged"});
  TellBalance(request, Currency::credit);
  TellBalance(request, Currency::usd);
  return {{"USD", FromUnits(Currency::usd, balance)}};
}

namespace {

// What a column of a cash card says for the player's country. Null where the card isn't offered.
Json InCountry(const Request& request, const TableRow& card, const char* column) {
  const Json &countries = card.Cell("redeemCountries"), &values = card.Cell(column);
  std::string country = request.game.rules["country"];
  for (char& letter : country) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
  auto place = std::find(countries.begin(), countries.end(), country);
  if (place == countries.end()) place = std::find(countries.begin(), countries.end(), "ALL");
  const size_t index = place - countries.begin();
  return index < countries.size() && index < values.size() ? values[index] : Json();
}

int64_t DailyLimit(const Request& request, const TableRow& card) {
  const Json limit = InCountry(request, card, "dailyRedeemLimit");
  return limit.is_null() ? 0 : limit.get<int64_t>();
}

bool IsGameTooOld(const Request& request, const TableRow& card) {
  const Json least = InCountry(request, card, "redeemVers");
  return !least.is_null() && IsOlder(request.session.version, least);
}

// The three tasks that the card shows. Games only order it once they are done.
void CheckTasks(const Request& request, const TableRow& card) {
  const Json counts = VideoCounts(request);
  const std::pair<std::string, double> tasks[] = {
      {"activeDays", counts["allActiveDays"]},
      {"bestScore", static_cast<double>(BestScore(request))},
      {"propUseCount", counts["propUseCount1"]},
  };
  for (const auto& [column, done] : tasks)
    if (done < card.Number(column))
      throw OfferChanged("Card_Needs_" + column, true, {WriteNumber(card.Whole(column))});
}

}  // namespace

// Special coins for a cash card. Each player has each card once, and each day has a limited number of them.
Json RedeemSpecCoin(const Request& request) {
  CheckGifts(request);
  const TableRow* card = request.Rules().FindId("PpCard", request.Whole("item_id"));
  if (!card || std::abs(request.Number("amount") - card->Number("reward")) > 0.005)
    throw OfferChanged("Card_Unknown");
  const char* type = card->Whole("giftCardType") == 1 ? "AWS" : "PP";
  if (request.Text("redeem_type", type) != type) throw OfferChanged("Card_Unknown");
  CheckTasks(request, *card);
  Json own = request.Db().Row("SELECT id FROM valid_orders WHERE kind = 'PP' AND item = ? AND player = ?",
                              card->Id(), request.Player());
  if (!own.is_null()) throw Refusal("Card_Had");
  const int64_t limit = DailyLimit(request, *card);
  if (limit <= 0) throw OfferChanged("Cash_Not_Here");
  if (IsGameTooOld(request, *card)) throw OfferChanged("Cash_Update");
  Place(request, {"PP", card->Id(), Currency::pp, ToUnits(Currency::pp, card->Number("reward")),
                  card->Number("reward"), "USD", request.game.rules["country"], card->Text("provider"), type,
                  0, card->Whole("propUseCount"), card->Whole("activeDays"), limit});
  return Json::object();
}

// The client asks for these counters before it offers a card, named by card and country.
std::optional<int64_t> CountCards(const Request& request, const std::string& counter) {
  constexpr std::string_view kPrefix = "redeem_limit_";
  if (!counter.starts_with(kPrefix)) return std::nullopt;
  return CountOrdersToday(request, "PP", std::atoll(counter.c_str() + kPrefix.size()));
}

Json RedeemHistory(const Request& request) {
  Json records = request.Db().Rows(
      "SELECT time, status, price / 10000.0 AS coins, amount, country, currency, type AS redeem_type, "
      "  provider, item AS item_id, reason, status_time, due "
      "FROM orders WHERE player = ? AND kind = 'PP' ORDER BY id",
      request.Player());
  return {{"type", "PP"}, {"records", records}};
}

}  // namespace velomir::server
