#include "economy.h"

#include <fmt/format.h>

#include <cmath>

#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "liar.h"
#include "server/tables.h"
#include "simulation.h"

namespace velomir {
namespace {

// Dollars; advertisers pay one to two cents.
constexpr double incomeOfVideo = 0.015;
// No more of it is paid out. The rest covers fees, taxes, servers and those who make the game.
constexpr double largestShare = 0.6;
constexpr int longestWait = 180;  // days for the next card

double DiamondsOfDollar(const Json& operation) {
  return operation.at("conf").at("redeem_cash").at("diamond_rate");
}

struct Account {
  Account(const Income& income, const Json& operation)
      : earned(income.videos * incomeOfVideo),
        paidOut(income.dollars + (income.diamonds + income.forInviter) / DiamondsOfDollar(operation)) {}
  double earned;
  double paidOut;
  double GetShare() const { return paidOut / earned; }
};

void CheckShare(Document& document, const Json& operation, const Habit& habit, const Forecast& forecast) {
  for (const Income& income : {forecast.week, forecast.month}) {
    const Account account(income, operation);
    if (account.GetShare() <= largestShare) continue;
    document.Complain("GpCard", fmt::format("with {}, ${:.2f} are paid out of ${:.2f}, more than {:.0f} %",
                                            habit.name, account.paidOut, account.earned, largestShare * 100));
  }
}

void CheckCards(Document& document, const Forecast& forecast) {
  int before = 0;
  for (const PpCardVO& row : document.Rows<PpCardVO>()) {
    const int day = forecast.daysToCards[row.index];
    const double videos = forecast.month.videos / 30 * day;
    if (day - before > longestWait)
      document.Complain(row, "reward", fmt::format("takes {} days more", day - before));
    if (row.activeDays > forecast.month.activeDays / 30 * day)
      document.Complain(row, "activeDays", "is reached later than the money");
    if (row.propUseCount > videos) document.Complain(row, "propUseCount", "is reached later than the money");
    before = day;
  }
}

// Whoever meets the conditions that are printed has paid with videos, whatever else they did: with one half
// of what these bring in for cash cards, with the other for diamonds.
double VideosFor(double dollars) {
  return std::ceil(dollars / (incomeOfVideo / 2));
}

void CheckConditions(Document& document) {
  const server::Tables tables(document.json);
  const double videosOfDay = tables.Constant("videosOfActiveDay");
  if (tables.Constant("diamondRedeemCondition") * videosOfDay < VideosFor(1)) {
    document.Complain(CommonVO::voName,
                      fmt::format("diamondRedeemCondition: a dollar takes {} videos", VideosFor(1)));
  }
  const auto rows = document.Rows<PpCardVO>();
  const auto getVideos = [&](const PpCardVO& row) {
    return std::max<double>(row.propUseCount, row.activeDays * videosOfDay);
  };
  for (const PpCardVO& row : rows) {
    const double videos = getVideos(row);
    double dollars = 0;
    for (const PpCardVO& other : rows) dollars += getVideos(other) <= videos ? other.reward : 0;
    if (videos < VideosFor(dollars))
      document.Complain(row, "propUseCount",
                        fmt::format("{} videos don't pay for the ${} that can be had with them; {} do",
                                    videos, dollars, VideosFor(dollars)));
  }
}

// The same, tried out: a changed client gets less than its videos bring in, and nothing without any.
void CheckLiars(Document& document, const Json& operation) {
  for (const Liar& liar : liars) {
    const bool isWatching = liar.videos > 0 && liar.friends == 0;
    std::vector<Loot> weeks = Lie(document.json, operation, liar, isWatching ? 4 : 1);
    if (weeks[0].orders > weeks[0].videos * incomeOfVideo)
      document.complaints.push_back(
          fmt::format("a changed client gets ${:.2f} in a week with {}", weeks[0].orders, liar.name));
    if (!isWatching) continue;
    // Nor do lies fill a balance that only looks as if somebody had watched. The raffle's luck is no lie.
    Loot& last = weeks.back();
    const double all = last.orders + last.balances - last.sources["raffle prize"];
    if (all > last.videos * incomeOfVideo)
      document.complaints.push_back(
          fmt::format("a changed client has ${:.2f} after four weeks with {}", all, liar.name));
  }
}

// Diamonds buy gift cards, and dollars for the amounts of the table.
void CheckDiamonds(Document& document, const Json& operation, const Income& month) {
  const double diamondsOfDay = month.diamonds / month.activeDays;
  if (DiamondsOfDollar(operation) / diamondsOfDay < CommonVOStatic::Get().diamondRedeemCondition)
    document.Complain(CommonVO::voName, "diamondRedeemCondition: is reached later than the diamonds");
  const double most = month.diamonds / 30 * longestWait / DiamondsOfDollar(operation);
  for (const RedeemVO& row : document.Rows<RedeemVO>()) {
    if (row.amount > most)
      document.Complain(row, "amount",
                        fmt::format("is above ${:.2f}, which takes {} days", most, longestWait));
  }
  for (const Json& offer : operation.at("server").at("gifts")) {
    for (const Json& gift : offer.at("gifts")) {
      const double rate = operation.at("server").at("currencies").at(gift.at("currency").get<std::string>());
      if (gift.at("amount").get<double>() / rate > most)
        document.complaints.push_back(
            fmt::format("operation.json: the gift card {} is above ${:.2f}, which takes {} days",
                        gift.at("id").get<int>(), most, longestWait));
    }
  }
}

// The day's tickets must be worth less than the videos that some of them take, and none less than its price.
void CheckRaffle(Document& document, const Json& operation) {
  constexpr int inDollars = 3;
  const Json& conf = operation.at("conf");
  const double rate = DiamondsOfDollar(operation);
  double worth = 0;
  for (const Json& prize : conf.at("reward")) {
    const double value = prize.at("value").get<double>() / (prize.at("type") == inDollars ? 1 : rate);
    worth += value * prize.at("probability").get<double>();
  }
  const int videos = conf.at("ad_cnt");
  double most = videos * incomeOfVideo * largestShare / (videos + conf.at("daily_free").get<int>());
  for (const Json& offer : conf.at("shop")) {
    most = std::min(most, offer.at("price").get<double>() / offer.at("tickets").get<double>() / rate);
  }
  if (worth > most)
    document.complaints.push_back(
        fmt::format("operation.json: a raffle ticket is worth ${:.4f}, more than ${:.4f}", worth, most));
}

void Print(const char* time, const Income& income, const Json& operation) {
  const Account account(income, operation);
  fmt::print(
      "{:>12}  {:>8.0f} diamonds  {:>6.0f} for friends  ${:<6.2f} cash  {:>5.0f} videos  bring in ${:<7.2f} "
      "paid out ${:<6.2f} {:>3.0f} %\n",
      time, income.diamonds, income.forInviter, income.dollars, income.videos, account.earned,
      account.paidOut, account.GetShare() * 100);
}

void PrintSources(const Income& income) {
  for (const auto& [source, reward] : income.sources)
    fmt::print("{:>12}  {:>8.0f} diamonds  ${:<6.2f} from {}\n", "", reward.diamonds, reward.dollars, source);
}

}  // namespace

void CheckEconomy(Document& document, const Json& operation) {
  const Forecast forecast = Simulate(document, operation, typical);
  CheckShare(document, operation, typical, forecast);
  CheckShare(document, operation, eager, Simulate(document, operation, eager, month));
  CheckCards(document, forecast);
  CheckConditions(document);
  CheckDiamonds(document, operation, forecast.month);
  CheckRaffle(document, operation);
  CheckLiars(document, operation);
}

void PrintEconomy(const Document& document, const Json& operation) {
  for (const Habit& habit : {typical, eager}) {
    const Forecast forecast = Simulate(document, operation, habit);
    fmt::print("{}\n", habit.name);
    Print("first day", forecast.day, operation);
    Print("first week", forecast.week, operation);
    Print("first month", forecast.month, operation);
    PrintSources(forecast.month);
    fmt::print("{:>12}  after {} days\n", "cards", fmt::join(forecast.daysToCards, ", "));
  }
  fmt::print("a changed client that claims all it can\n");
  for (const Liar& liar : liars) {
    const std::vector<Loot> weeks = Lie(document.json, operation, liar, 4);
    for (const int week : {1, 4}) {
      const Loot& loot = weeks[week - 1];
      fmt::print(
          "{:>9} days with {:<44}  paid out ${:.2f}, left in balances ${:.2f}; {} videos bring in ${:.2f}\n",
          week * 7, liar.name, loot.orders, loot.balances, loot.videos, loot.videos * incomeOfVideo);
    }
    for (const auto& [source, dollars] : weeks.back().sources)
      fmt::print("{:>12}  ${:.2f} from {}\n", "", dollars, source);
  }
  const Loot loot = InventFriends(document.json, operation, 1000);
  fmt::print("a thousand invented friends bring their inventor ${:.2f}; their {} videos bring in ${:.2f}\n",
             loot.balances, loot.videos, loot.videos * incomeOfVideo);
}

}  // namespace velomir
