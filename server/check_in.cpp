#include "server/check_in.h"

#include "server/balances.h"
#include "server/events.h"
#include "server/gifts.h"
#include "server/handlers.h"
#include "server/info.h"
#include "server/news.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

// The game celebrates with the answer; the new balance follows.
void Pay(const Request& request, const Booking& booking) {
  Book(request, booking);
  TellBalance(request, booking.currency);
}

Booking SignInReward(const Request& request, const TableRow& day) {
  constexpr int64_t kInCash = 2;
  if (!HasGifts(request)) return {Currency::credit, day.Whole("rewardBlackList"), "sign-in"};
  const Currency currency = day.Whole("rewardType") == kInCash ? Currency::pp : Currency::credit;
  return {currency, ToUnits(currency, day.Number("reward")), "sign-in"};
}

}  // namespace

Json CheckInState(const Request& request) {
  EventCount taken = CountEvents(request.AtPresent(), "check-in");
  if (taken.today == 0) return {{"day", taken.ever}, {"next_time", 0}};
  return {{"day", taken.ever - 1}, {"next_time", request.game.clock.StartOf(request.Today() + 1)}};
}

// Pays at once, so that nothing is lost when the player leaves before the reward has been shown.
Json DailyCheckIn(const Request& request) {
  EventCount taken = CountEvents(request, "check-in");
  if (taken.today > 0) throw Refusal("CheckIn_Taken");
  const TableRow* day = request.DeviceRules().FindId("CheckIn", taken.ever + 1);
  if (!day) throw Refusal("CheckIn_All_Taken");
  if (day->Whole("video") == 1 && day->Whole("interstitial") == 0) NeedVideo(request);
  AddEvent(request, "check-in");
  Pay(request, {Currency::credit, day->Whole("reward"), "check-in"});
  Json state = CheckInState(request);
  request.TellAfter("S2C_info", {{"basic", {{"daily_check_in", state}}}});
  TellEverybody(request, "Check In/" + PublicName(request, request.Player()));  // games make a sentence of it
  return {{"credit", day->Whole("reward")}, {"daily_check_in", state}};
}

namespace {

// For each day of this turn whether its reward was doubled.
std::vector<int> FindDoubled(const Request& request, int64_t taken, size_t count) {
  std::vector<int> doubled(count);
  const Json days = request.Db().Rows(
      "SELECT day IN (SELECT day FROM events WHERE player = ?1 AND name = 'sign-in extra') AS isDoubled "
      "FROM events WHERE player = ?1 AND name = 'sign-in' ORDER BY day DESC LIMIT ?2",
      request.Player(), taken);
  for (size_t i = 0; i < days.size(); ++i) doubled[taken - 1 - i] = days[i]["isDoubled"];
  return doubled;
}

// The server tells by its own tables which days can be doubled, and the game may have others.
bool CanBeDoubled(const Request& request, size_t day) {
  return request.game.pastTables.Highest("doubled day " + std::to_string(day), [&](const Tables& tables) {
    const TableRow* row = tables.FindIndex("QMCheckIn", static_cast<int64_t>(day));
    return row && row->Whole("video") == 1 ? 1 : 0;
  }) > 0;
}

}  // namespace

// The days of the table in turn. Nothing once today's is taken.
Json SignInState(const Request& request) {
  const EventCount taken = CountEvents(request, "sign-in");
  const Table& days = request.Rules().Rows("QMCheckIn");
  if (days.empty() || taken.today > 0) return nullptr;
  Json credits = Json::array(), extraDays = Json::array();
  for (const TableRow& day : days) {
    const Booking reward = SignInReward(request, day);
    credits.push_back(static_cast<int64_t>(FromUnits(reward.currency, reward.change)));
    if (day.Whole("video") == 1) extraDays.push_back(day.Index() + 1);
  }
  const int64_t takenOfTurn = taken.ever % static_cast<int64_t>(days.size());
  return {{"credits", credits},
          {"days", takenOfTurn},
          {"extra_days", extraDays},
          {"extra_gots", FindDoubled(request, takenOfTurn, days.size())}};
}

namespace {

Json PaySignIn(const Request& request) {
  const EventCount taken = CountEvents(request, "sign-in");
  const bool isNew = taken.today == 0, isAskedTwice = request.Flag("extra");
  const Table& days = request.DeviceRules().Rows("QMCheckIn");
  if (days.empty() || !(isNew || isAskedTwice)) throw Refusal("Daily_Taken");
  const TableRow& day = days[(taken.ever - !isNew) % static_cast<int64_t>(days.size())];
  const Booking reward = SignInReward(request, day);
  const bool isDouble = isAskedTwice && CanBeDoubled(request, day.Index()) &&
                        CountEvents(request, "sign-in extra").today < kMostShown;
  if (!isNew && !isDouble) throw Refusal("Daily_Doubled");
  if (isDouble) {
    NeedVideo(request);
    AddEvent(request, "sign-in extra");
    Pay(request,
        {.currency = reward.currency, .change = reward.change, .source = "sign-in", .byVideo = true});
  }
  if (isNew) {
    AddEvent(request, "sign-in");
    Pay(request, reward);
  }
  return {{"credit", reward.currency == Currency::credit ? reward.change * (isNew + isDouble) : 0},
          {"days", day.Index()},
          {"extra", isDouble},
          {"daily_sign_in", SignInState(request.AtPresent())}};
}

}  // namespace

// With `extra` a video doubles the reward. It has been watched by then, so it also pays for a day whose
// reward was taken meanwhile on another phone. What is refused leaves today's as it is.
Json DailySignIn(const Request& request) {
  try {
    return PaySignIn(request);
  } catch (Refusal& refusal) {
    refusal.data = {{"daily_sign_in", SignInState(request.AtPresent())}};
    throw;
  }
}

}  // namespace velomir::server
