#include "server/check_in.h"

#include "server/balances.h"
#include "server/events.h"
#include "server/handlers.h"
#include "server/info.h"
#include "server/rewards.h"

namespace velomir::server {

int64_t CheckInsTaken(const Request& request) {
  return CountEvents(request, "check-in").ever;
}

Json CheckInState(const Request& request) {
  EventCount taken = CountEvents(request, "check-in");
  if (taken.today == 0) return {{"day", taken.ever}, {"next_time", 0}};
  return {{"day", taken.ever - 1}, {"next_time", (request.Today() + 1) * daySeconds}};
}

// Pays at once, so that nothing is lost when the player leaves before the reward has been shown.
Json DailyCheckIn(const Request& request) {
  EventCount taken = CountEvents(request, "check-in");
  if (taken.today > 0) throw Refusal("You have checked in today. Come back tomorrow!");
  const TableRow* day = request.Rules().FindId("CheckIn", taken.ever + 1);
  if (!day) throw Refusal("You have taken every day of the calendar.");
  AddEvent(request, "check-in");
  Book(request, {Currency::credit, day->Whole("reward"), "check-in"});
  Json state = CheckInState(request);
  request.TellAfter("S2C_info", {{"basic", {{"daily_check_in", state}}}});
  return {{"credit", day->Whole("reward")}, {"daily_check_in", state}};
}

// The server paid when the player checked in; the client reports it once more.
Rewards CheckInReward(const Claim& claim) {
  bool paid = claim.row.Id() <= CheckInsTaken(claim.request) && claim.Is(claim.row.Number("reward"));
  return paid ? Rewards{{.paid = true}} : Rewards{};
}

// The days of the sign-in's table in turn, one for each day with a login.
Rewards SignInReward(const Claim& claim) {
  Rewards rewards;
  constexpr int64_t inCash = 2;
  const Table& rows = claim.Rules().Rows("QMCheckIn");
  auto turn = static_cast<int64_t>(rows.size());
  for (const TableRow& row : rows) {
    bool cashDay = row.Whole("rewardType") == inCash;
    bool fits = claim.currency == Currency::pp
                    ? cashDay && claim.Is(row.Number("reward"))
                    : claim.Is(row.Number("rewardBlackList")) || (!cashDay && claim.Is(row.Number("reward")));
    if (fits)
      rewards.push_back({.source = NameOf("sign-in", row),
                         .ever = (claim.request.session.loginDays + turn - row.Id()) / turn});
  }
  return rewards;
}

// Tells all players who has checked in. The server writes the text; each check-in is good for one.
Json Broadcast(const Request& request) {
  const TableRow* day = request.Rules().FindId("CheckIn", CheckInsTaken(request));
  if (!day || CountEvents(request, "check-in").today == 0 || CountEvents(request, "broadcast").today > 0)
    throw Refusal("There is nothing new to tell.");
  AddEvent(request, "broadcast");
  std::string text = "Congratulations to " + DisplayName(request, request.Player()) + " on " +
                     std::to_string(day->Whole("reward")) + " diamonds for today's check-in!";
  Json news = {{"pri", 0}, {"msg", {{"def", text}}}, {"pg", ""}};
  request.TellOther(0, "S2C_broadcast", news);
  return news;
}

// What today's sign-in brings. The player claims it with the change of the balance.
Json DailySignIn(const Request& request) {
  Json signIn = SignInState(request);
  return {{"credit", signIn["credits"][signIn["days"].get<size_t>()]},
          {"days", signIn["days"]},
          {"extra", false}};
}

}  // namespace velomir::server
