#include "economy.h"

#include <fmt/format.h>

#include <cmath>

#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "liar.h"
#include "life.h"
#include "operation.h"
#include "server/invitation.h"
#include "server/tables.h"
#include "simulation.h"

namespace velomir {
namespace {

// No more of it is paid out. The rest covers fees, taxes, servers and those who make the game.
constexpr double kLargestShare = 0.6;
constexpr int kLongestWait = 180;  // days for the next card

// In dollars. Advertisers pay most for a player's first videos of a day, and in few countries more than a
// cent.
double IncomeOfVideo(const Json& operation) {
  constexpr double kUsual = 0.8;
  return operation.at("server").value("video_cents", kUsual) / 100;
}

struct Account {
  Account(const Income& income, const Json& operation)
      : earned(income.videos * IncomeOfVideo(operation)),
        paidOut(income.dollars + (income.diamonds + income.forInviter) / DiamondsOfDollar(operation)) {}
  double earned;
  double paidOut;
  double GetShare() const { return paidOut / earned; }
};

void ComplainOfOperation(Document& document, const char* key, const std::string& text) {
  document.complaints.push_back(fmt::format("assets/operation.json: \"{}\": {}", key, text));
}

void CheckShare(Document& document, const Json& operation, const Habit& habit, const Forecast& forecast) {
  for (const Income& income : {forecast.week, forecast.month}) {
    const Account account(income, operation);
    if (account.GetShare() <= kLargestShare) continue;
    document.complaints.push_back(fmt::format(
        "assets/tables: with {}, players get ${:.2f} for videos that bring in ${:.2f}, more than {:.0f} %. "
        "What for, says build/development/bin/tables assets/tables",
        habit.name, account.paidOut, account.earned, kLargestShare * 100));
    break;
  }
}

void CheckCards(Document& document, const Forecast& forecast) {
  int before = 0;
  for (const PpCardVO& row : document.Rows<PpCardVO>()) {
    const int day = forecast.daysToCards[row.index];
    const double videos = forecast.month.videos / 30 * day;
    if (day - before > kLongestWait)
      document.Complain(row, "reward", fmt::format("takes {} days more", day - before));
    if (row.activeDays > forecast.month.activeDays / 30 * day)
      document.Complain(row, "activeDays", "is reached later than the money");
    if (row.propUseCount > videos) document.Complain(row, "propUseCount", "is reached later than the money");
    before = day;
  }
}

// Whoever meets the conditions that are printed has paid with videos, whatever else they did: with less than
// one half of what these bring in for cash cards, with less than the other for diamonds.
void CheckConditions(Document& document, const Json& operation) {
  const auto videosFor = [&](double dollars) {
    return std::floor(dollars / (IncomeOfVideo(operation) / 2)) + 1;
  };
  // Nobody has to watch for the trial card but friends, until they count.
  const Json& trial = operation.at("conf").at("paypal_trial");
  const double gift = trial.at("first_redeem_usd"), friends = trial.at("require_friends_count");
  if (gift > 0 && friends * server::kDaysOfFriend < videosFor(gift))
    ComplainOfOperation(document, "require_friends_count",
                        fmt::format("a trial card of ${} takes {} friends", gift,
                                    std::ceil(videosFor(gift) / server::kDaysOfFriend)));
  const server::Tables tables(document.json);
  const double videosOfDay = tables.Constant("videosOfActiveDay");
  if (tables.Constant("diamondRedeemCondition") * videosOfDay < videosFor(1)) {
    document.Complain(CommonVO::voName,
                      fmt::format("diamondRedeemCondition: a dollar takes {} videos", videosFor(1)));
  }
  const auto rows = document.Rows<PpCardVO>();
  const auto getVideos = [&](const PpCardVO& row) {
    return std::max<double>(row.propUseCount, row.activeDays * videosOfDay);
  };
  for (const PpCardVO& row : rows) {
    const double videos = getVideos(row);
    double dollars = 0;
    for (const PpCardVO& other : rows) dollars += getVideos(other) <= videos ? other.reward : 0;
    if (videos < videosFor(dollars))
      document.Complain(row, "propUseCount",
                        fmt::format("{} videos don't pay for the ${} that can be had with them; {} do",
                                    videos, dollars, videosFor(dollars)));
  }
}

constexpr Kind kKinds[] = {
    {{"no video", 8, 0, 0}},
    {{"5 videos a day", 8, 5, 0}},
    {{"15 videos a day", 12, 15, 4}},
    {{"40 videos a day", 40, 40, 10}},
    {{"15 videos once a month", 12, 15, 4, 30}},
    {{"15 videos a day, under age", 12, 15, 4}, 12},
    {{"15 videos a day, in a country without gift cards", 12, 15, 4}, 30, true},
};

// Whoever has earned a card gets it, too: what else it takes must not take longer than its money did.
void CheckKinds(Document& document, const Json& operation) {
  const auto rows = document.Rows<PpCardVO>();
  for (const Kind& kind : kKinds) {
    const Life life = Live(document, operation, kind, 2 * kYear);
    for (std::size_t i = 0; i < life.cards.size(); ++i) {
      const auto& [earned, refused, reason] = life.cards[i];
      if (refused > earned)
        document.Complain(rows[i], "reward",
                          fmt::format("with {}, its money is there after {} days, and {} days later players "
                                      "still read \"{}\"",
                                      kind.habit.name, earned, refused, reason));
    }
  }
}

constexpr Liar kLiars[] = {
    {"no video", 1},
    {"ten videos a day", 4, 10},
    {"ten videos a day and five invented friends", 1, 10, 5},
    {"ten videos a day and endless balances", 60, 10, 0, true},
    {"the same and a dozen such phones", 12, 10, 12, true},
};

// The same, tried out: whatever a changed client has in its balances, it is paid less than its videos bring
// in, and nothing without any. Nor do lies fill a balance faster than playing all day and watching
// everything, which has brought `honest` in a month. The raffle's luck is no lie.
void CheckLiars(Document& document, const Json& operation, const Account& honest) {
  const auto complain = [&](std::string text) { document.complaints.push_back(std::move(text)); };
  Lies lies(document.json, operation);
  const Json& server = operation.at("server");
  const bool isPaying = server.at("gift_regions").contains(server.at("country").get<std::string>());
  for (const Liar& liar : kLiars) {
    std::vector<Loot> weeks = lies.Tell(liar);
    for (const Loot& loot : weeks)
      if (loot.orders > loot.videos * IncomeOfVideo(operation)) {
        complain(fmt::format("a changed client with {} is paid ${:.2f} for {} videos", liar.name, loot.orders,
                             loot.videos));
        break;
      }
    Loot& last = weeks.back();
    if (liar.isRich && isPaying && last.orders == 0)
      complain("tools/tables/liar.cpp doesn't know how to order anything");
    const double all = last.orders + last.balances - last.sources["raffle prize"];
    if (!liar.isRich && all > honest.paidOut)
      complain(
          fmt::format("a changed client with {} has ${:.2f} after {} weeks", liar.name, all, liar.weeks));
  }
  const Loot commissions = lies.InventFriends(100);
  if (commissions.balances > commissions.videos * IncomeOfVideo(operation))
    complain(fmt::format("a hundred invented friends bring ${:.2f} for {} videos", commissions.balances,
                         commissions.videos));
  // Where nothing is paid out, the raffle is closed, too.
  for (const std::string& way : isPaying ? lies.GetUntried() : std::set<std::string>())
    complain("tools/tables/liar.cpp doesn't know how a changed client would earn with " + way);
}

// The game asks before it takes more than that.
void CheckDayOfDiamonds(Document& document, const Income& month) {
  const double told = CommonVOStatic::Get().diamondsOfDay, earned = month.diamonds / 30;
  if (std::abs(told - earned) > earned / 4)
    document.Complain(CommonVO::voName, fmt::format("diamondsOfDay: a usual day brings {:.0f}", earned));
}

// Diamonds buy gift cards, and dollars for the amounts of the table.
void CheckDiamonds(Document& document, const Json& operation, const Income& month) {
  const double diamondsOfDay = month.diamonds / month.activeDays;
  if (DiamondsOfDollar(operation) / diamondsOfDay < CommonVOStatic::Get().diamondRedeemCondition)
    document.Complain(CommonVO::voName, "diamondRedeemCondition: is reached later than the diamonds");
  const double most = month.diamonds / 30 * kLongestWait / DiamondsOfDollar(operation);
  for (const RedeemVO& row : document.Rows<RedeemVO>()) {
    if (row.amount > most)
      document.Complain(row, "amount",
                        fmt::format("is above ${:.2f}, which takes {} days", most, kLongestWait));
  }
  for (const Json& offer : operation.at("server").at("gifts")) {
    for (const Json& gift : offer.at("gifts")) {
      const double rate = operation.at("server").at("currencies").at(gift.at("currency").get<std::string>());
      if (gift.at("amount").get<double>() / rate > most)
        ComplainOfOperation(document, "gifts",
                            fmt::format("the gift card {} is above ${:.2f}, which takes {} days",
                                        gift.at("id").get<int>(), most, kLongestWait));
    }
  }
}

// The day's tickets must be worth less than the videos that some of them take, and none less than its price.
void CheckRaffle(Document& document, const Json& operation) {
  constexpr int kInDollars = 3;
  const Json& conf = operation.at("conf");
  const double rate = DiamondsOfDollar(operation);
  double worth = 0;
  for (const Json& prize : conf.at("reward")) {
    const double value = prize.at("value").get<double>() / (prize.at("type") == kInDollars ? 1 : rate);
    worth += value * prize.at("probability").get<double>();
  }
  const int videos = conf.at("ad_cnt");
  double most =
      videos * IncomeOfVideo(operation) * kLargestShare / (videos + conf.at("daily_free").get<int>());
  for (const Json& offer : conf.at("shop")) {
    most = std::min(most, offer.at("price").get<double>() / offer.at("tickets").get<double>() / rate);
  }
  if (worth > most)
    ComplainOfOperation(document, "reward",
                        fmt::format("a raffle ticket is worth ${:.4f}, more than ${:.4f}", worth, most));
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

void PrintKinds(const Document& document, const Json& operation) {
  fmt::print("what the game promises in a year, and what of it is paid out\n");
  for (const Kind& kind : kKinds) {
    const auto [cash, diamonds, videos, cards] = Live(document, operation, kind, kYear);
    fmt::print(
        "{:>50}  cash ${:>5.2f}, paid out ${:>5.2f}  diamonds ${:>5.2f}, paid out ${:>5.2f}  {:>5.0f} "
        "videos\n",
        kind.habit.name, cash.promised, cash.paidOut, diamonds.promised, diamonds.paidOut, videos);
    for (const auto& [earned, refused, reason] : cards)
      if (refused > 0)
        fmt::print("{:>52}card earned after {} days, refused for {} more: {}\n", "", earned, refused, reason);
  }
}

}  // namespace

void CheckEconomy(Document& document, const Json& operation) {
  const Forecast forecast = Simulate(document, operation, kTypical);
  CheckShare(document, operation, kTypical, forecast);
  const Forecast most = Simulate(document, operation, kEager, kMonth);
  CheckShare(document, operation, kEager, most);
  CheckCards(document, forecast);
  CheckDayOfDiamonds(document, forecast.month);
  CheckConditions(document, operation);
  CheckDiamonds(document, operation, forecast.month);
  CheckRaffle(document, operation);
  CheckKinds(document, operation);
  // What is wrong so far pays liars, too.
  if (document.complaints.empty()) CheckLiars(document, operation, Account(most.month, operation));
}

void PrintEconomy(const Document& document, const Json& operation) {
  const double incomeOfVideo = IncomeOfVideo(operation);
  for (const Habit& habit : {kTypical, kEager}) {
    const Forecast forecast = Simulate(document, operation, habit);
    fmt::print("{}\n", habit.name);
    Print("first day", forecast.day, operation);
    Print("first week", forecast.week, operation);
    Print("first month", forecast.month, operation);
    PrintSources(forecast.month);
    fmt::print("{:>12}  after {} days\n", "cards", fmt::join(forecast.daysToCards, ", "));
  }
  PrintKinds(document, operation);
  fmt::print("a changed client that claims all it can\n");
  Lies lies(document.json, operation);
  for (const Liar& liar : kLiars) {
    const Loot loot = lies.Tell(liar).back();
    fmt::print("{:>9} days with {:<44}  paid out ${:.2f}, {} videos bring in ${:.2f}", liar.weeks * 7,
               liar.name, loot.orders, loot.videos, loot.videos * incomeOfVideo);
    fmt::print("{}\n", liar.isRich ? "" : fmt::format(", left in balances ${:.2f}", loot.balances));
    if (liar.isRich) continue;
    for (const auto& [source, dollars] : loot.sources)
      fmt::print("{:>12}  ${:.2f} from {}\n", "", dollars, source);
  }
  const Loot loot = lies.InventFriends(1000);
  fmt::print("a thousand invented friends bring their inventor ${:.2f}; their {} videos bring in ${:.2f}\n",
             loot.balances, loot.videos, loot.videos * incomeOfVideo);
}

}  // namespace velomir
