#include "server/rewards.h"

#include <algorithm>
#include <cmath>

#include "server/check_in.h"
#include "server/info.h"

namespace velomir::server {
namespace {

using Rewards = std::vector<Reward>;

std::string Name(const char* kind, const TableRow& row) {
  return std::string(kind) + " " + std::to_string(row.Id());
}

int64_t DaysSinceRegistration(const Request& request) {
  return request.Today() - request.session.regTime / daySeconds + 1;
}

// The game counts a new day when the player logs in on one, however long the one before lasted. A claim may
// arrive after that, so the day before is still open.
Days LoginDays(const Request& request) {
  int64_t today = request.session.loginDays;
  return {std::max<int64_t>(today - 1, 1), today};
}

int64_t CountRewards(const Request& request, const char* source) {
  return request.Db().Row("SELECT count(*) AS n FROM bookings WHERE player = ? AND source = ?",
                          request.Player(), source)["n"];
}

// The rows of a table by balance that were in force since yesterday: each holds up to its `limit`. The amount
// was drawn when the reward was offered, and the balance has moved since.
std::vector<const TableRow*> RowsInForce(const Request& request, const char* table, const char* limit,
                                         Currency currency) {
  double now = FromUnits(currency, Balance(request, currency));
  Json past = request.Db().Row(
      "SELECT min(min(balance, balance - change)) AS low, max(max(balance, balance - change)) AS high "
      "FROM bookings WHERE player = ? AND currency = ? AND time > ?",
      request.Player(), NameOf(currency), request.Now() - daySeconds);
  double low = past["low"].is_null() ? now : std::min(now, FromUnits(currency, past["low"]));
  double high = past["high"].is_null() ? now : std::max(now, FromUnits(currency, past["high"]));
  std::vector<const TableRow*> rows;
  for (const TableRow& row : request.Rules().Rows(table)) {
    if (row.Number(limit) >= low) rows.push_back(&row);
    if (row.Number(limit) >= high) break;
  }
  return rows;
}

// Each card played pays a little, until the day's total is reached. Every row is for one day, the last one
// for all days from then on.
Rewards CardPlayed(const Claim& claim) {
  int64_t day = claim.row.Id();
  auto [first, last] = LoginDays(claim.request);
  if (day > last) return {};
  bool isLast = claim.row.Index() + 1 == claim.request.Rules().Rows("EverydayDiamondNew").size();
  Days days = isLast ? Days{std::max(first, day), last} : Days{day, day};
  for (const char* column : {"showCoverReward", "pushCoverReward"})
    if (claim.Is(claim.row.Number(column)) || claim.Is(2 * claim.row.Number(column)))
      return {{.source = "round", .days = days, .dayTotal = claim.row.Whole("everydayLimit")}};
  return {};
}

Rewards Skin(const Claim& claim) {
  bool forSale = claim.row.Whole("themeType") == 2 && claim.change < 0;
  if (!forSale || !claim.Is(claim.row.Number("themePrice"))) return {};
  return {{.source = Name("skin", claim.row), .ever = 1}};
}

// One challenge for each date since the month before the player came.
Rewards ChallengeToday(const Claim& claim) {
  if (!claim.Is(claim.row.Number("reward"))) return {};
  return {{.source = "challenge", .ever = DaysSinceRegistration(claim.request) + 1}};
}
Rewards ChallengeLater(const Claim& claim) {
  if (!claim.Is(claim.row.Number("agoReward"))) return {};
  return {{.source = "past challenge", .ever = DaysSinceRegistration(claim.request) + 62}};
}

Rewards ChallengeChest(const Claim& claim) {
  if (claim.row.Text("key") != "crownRewardDiamonds" || !claim.Is(claim.row.Number("value"))) return {};
  double cups = std::max(claim.request.Rules().Constant("crownNeedCups"), 1.0);
  int64_t won = CountRewards(claim.request, "challenge") + CountRewards(claim.request, "past challenge");
  return {{.source = "challenge chest", .ever = static_cast<int64_t>(won / cups)}};
}

bool PaysCredits(const Tables& tables, const TableRow& prize) {
  const TableRow* prop = tables.FindId("Prop", prize.Whole("propID"));
  return prop && prop->Whole("type") == 2;
}

// The wheel turns on the player's device. It is believed up to a sum that chance never brings.
int64_t LuckiestDay(const Tables& tables, double spins) {
  double mean = 0, square = 0;
  for (const TableRow& prize : tables.Rows("SpinNew")) {
    if (!PaysCredits(tables, prize)) continue;
    double rate = prize.Number("rate"), most = prize.Number("rewardUpLimit");
    mean += rate * most;
    square += rate * most * most;
  }
  return static_cast<int64_t>(spins * mean + 6 * std::sqrt(spins * square));
}

Rewards Spin(const Claim& claim) {
  const Tables& tables = claim.request.Rules();
  if (!PaysCredits(tables, claim.row) ||
      !claim.IsWithin({claim.row.Range("rewardRandom").first, claim.row.Number("rewardUpLimit")}))
    return {};
  double pauses = std::ceil(daySeconds / std::max(tables.Constant("spinCountTimeCool"), 1.0));
  double spins = pauses * tables.Constant("spinCountLimit");
  int64_t today = claim.request.Today();
  return {{.source = "spin",
           .days = {today, today},
           .perDay = static_cast<int64_t>(spins),
           .dayTotal = LuckiestDay(tables, spins)}};
}

Rewards BigDiamonds(const Claim& claim) {
  auto rows = RowsInForce(claim.request, "DiamondOutput", "diamondInterval", Currency::credit);
  if (!std::count(rows.begin(), rows.end(), &claim.row) || !claim.IsWithin(claim.row.Range("spreeReward")))
    return {};
  return {{.source = "big diamonds",
           .days = LoginDays(claim.request),
           .perDay = static_cast<int64_t>(claim.request.Rules().Constant("diamondSpreedLimit"))}};
}

// The server paid when the player checked in; the client reports it once more.
Rewards CheckInReward(const Claim& claim) {
  bool paid = claim.row.Id() <= CheckInsTaken(claim.request) && claim.Is(claim.row.Number("reward"));
  return paid ? Rewards{{.paid = true}} : Rewards{};
}

// Income for the time away: eight hours at most, and none of them twice.
Rewards TimeAway(const Claim& claim) {
  Json last = claim.request.Db().Row("SELECT max(time) AS time FROM bookings WHERE player = ? AND source = ?",
                                     claim.request.Player(), "time away")["time"];
  int64_t since = last.is_null() ? claim.request.session.regTime : last.get<int64_t>();
  double away = std::min<double>(claim.request.Now() - since, 8 * 3600);
  double income = away * claim.row.Number("fixedIncome") * claim.row.Number("incomeMultiple") / 100;
  constexpr double subscribersShare = 1.2;
  if (!claim.IsWithin({1, income * subscribersShare})) return {};
  return {{.source = "time away"}};
}

Reward Task(const Request& request, const TableRow& row) {
  constexpr int64_t achievement = 2;
  Reward reward{.source = Name("task", row), .days = LoginDays(request)};
  (row.Whole("type") == achievement ? reward.ever : reward.perDay) = 1;
  return reward;
}

Rewards TaskInCash(const Claim& claim) {
  return claim.Is(claim.row.Number("rewardPapal")) ? Rewards{Task(claim.request, claim.row)} : Rewards{};
}

// The days of the table in turn, one for each day with a login.
void AddSignIn(const Claim& claim, Rewards& rewards) {
  const Request& request = claim.request;
  constexpr int64_t inCash = 2;
  const Table& rows = request.Rules().Rows("QMCheckIn");
  auto turn = static_cast<int64_t>(rows.size());
  for (const TableRow& row : rows) {
    bool cashDay = row.Whole("rewardType") == inCash;
    bool fits = claim.currency == Currency::pp
                    ? cashDay && claim.Is(row.Number("reward"))
                    : claim.Is(row.Number("rewardBlackList")) || (!cashDay && claim.Is(row.Number("reward")));
    if (fits)
      rewards.push_back(
          {.source = Name("sign-in", row), .ever = (request.session.loginDays + turn - row.Id()) / turn});
  }
}

// Rewards in credits that all name the same cell. Exact amounts come first: a wide range must not use up a
// place that only another amount could take.
Rewards CreditRewards(const Claim& claim) {
  Rewards rewards;
  const Tables& tables = claim.request.Rules();
  for (const TableRow& row : tables.Rows("QMTask"))
    if (claim.Is(row.Number("reward"))) rewards.push_back(Task(claim.request, row));
  AddSignIn(claim, rewards);
  for (const TableRow* row : RowsInForce(claim.request, "DiamondOutput", "diamondInterval", Currency::credit))
    for (const char* column : {"rocketReward", "diamondCoverReward", "comboReward"})
      if (claim.IsWithin(row->Range(column))) {
        double perDay = tables.Constant("rocketDiamondMax") + tables.Constant("diamondCoverLimit") +
                        tables.Constant("comboDiamondMax");
        rewards.push_back(
            {.source = "diamonds", .days = LoginDays(claim.request), .perDay = static_cast<int64_t>(perDay)});
        return rewards;
      }
  return rewards;
}

void AddMilestones(const Claim& claim, Rewards& rewards) {
  double wins = PreferenceNumber(claim.request, "winTime");
  constexpr int64_t notYetStored = 1;
  for (const TableRow& row : claim.request.Rules().Rows("LongTermReward"))
    if (claim.Is(row.Number("reward")) && row.Number("winTimes") <= wins + notYetStored)
      rewards.push_back({.source = Name("milestone", row), .ever = 1});
}

void AddCashCards(const Claim& claim, Rewards& rewards) {
  const Tables& tables = claim.request.Rules();
  const TableRow* perDay = tables.FindId("QMGpCardConst", 2);
  for (const char* table : {"GpCard", "GpCardRedeem"})
    for (const TableRow* row : RowsInForce(claim.request, table, "level", Currency::pp)) {
      if (claim.IsWithin(row->Range("rewardRange")))
        rewards.push_back({.source = "cash card",
                           .days = LoginDays(claim.request),
                           .perDay = perDay ? perDay->Whole("staticValue") : 0});
      if (claim.Is(row->Number("spreeReward")))
        rewards.push_back({.source = "big cash card",
                           .days = LoginDays(claim.request),
                           .perDay = static_cast<int64_t>(tables.Constant("paypalSpreedLimit"))});
    }
}

Rewards CashRewards(const Claim& claim) {
  Rewards rewards;
  AddSignIn(claim, rewards);
  AddMilestones(claim, rewards);
  AddCashCards(claim, rewards);
  return rewards;
}

using Rule = Rewards (*)(const Claim&);

const std::map<std::string, Rule> creditRules = {
    {"EverydayDiamondNew/diamondRange", CardPlayed},
    {"ThemeConfig/themePrice", Skin},
    {"DailyChallengeCoefficient/reward", ChallengeToday},
    {"DailyChallengeCoefficient/agoReward", ChallengeLater},
    {"Common/value", ChallengeChest},
    {"SpinNew/range", Spin},
    {"DiamondOutput/spreeReward", BigDiamonds},
    {"CheckIn/reward", CheckInReward},
    {"OfflineIncome/fixedIncome", TimeAway},
    {"AppCommon/staticValue", CreditRewards},
};
const std::map<std::string, Rule> coinRules = {
    {"QMTask/rewardPapal", TaskInCash},
    {"QMGpCardConst/staticValue", CashRewards},
    {"GpCard/rewardRange", CashRewards},
    {"GpCardRedeem/rewardRange", CashRewards},
};

}  // namespace

bool Claim::IsWithin(std::pair<double, double> range) const {
  // Players see dollars in cents, so an end of the range may have been rounded.
  double cent = currency == Currency::credit ? 0 : 0.005;
  return change > 0 && change >= ToUnits(currency, range.first - cent) &&
         change <= ToUnits(currency, range.second + cent);
}

std::vector<Reward> FindRewards(const Claim& claim, const std::string& cell) {
  // Nothing is earned in dollars: they come from exchanged credits and from the raffle.
  if (claim.currency == Currency::usd) return {};
  const auto& rules = claim.currency == Currency::credit ? creditRules : coinRules;
  auto rule = rules.find(cell);
  return rule == rules.end() ? Rewards{} : rule->second(claim);
}

}  // namespace velomir::server
