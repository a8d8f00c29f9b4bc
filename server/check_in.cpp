#include "server/check_in.h"

#include "server/balances.h"
#include "server/events.h"
#include "server/gifts.h"
#include "server/handlers.h"
#include "server/info.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

// The game celebrates with the answer; the new balance follows.
void Pay(const Request& request, const Booking& booking) {
  Book(request, booking);
  TellBalance(request, booking.currency);
}

Booking SignInReward(const Request& request, const TableRow& day) {
  constexpr int64_t inCash = 2;
  if (!HasGifts(request)) return {Currency::credit, day.Whole("rewardBlackList"), "sign-in"};
  const Currency currency = day.Whole("rewardType") == inCash ? Currency::pp : Currency::credit;
  return {currency, ToUnits(currency, day.Number("reward")), "sign-in"};
}

void TellOthers(const Request& request, int64_t diamonds) {
  const std::string text = "Congratulations to " + DisplayName(request, request.Player()) + " on " +
                           std::to_string(diamonds) + " diamonds for today's check-in!";
  request.TellOther(0, "S2C_broadcast", {{"pri", 0}, {"msg", {{"def", text}}}, {"pg", ""}});
}

}  // namespace

Json CheckInState(const Request& request) {
  EventCount taken = CountEvents(request.AtPresent(), "check-in");
  if (taken.today == 0) return {{"day", taken.ever}, {"next_time", 0}};
  return {{"day", taken.ever - 1}, {"next_time", (request.Today() + 1) * daySeconds}};
}

// Pays at once, so that nothing is lost when the player leaves before the reward has been shown.
Json DailyCheckIn(const Request& request) {
  EventCount taken = CountEvents(request, "check-in");
  if (taken.today > 0) throw Refusal("You have checked in today. Come back tomorrow!");
  const TableRow* day = request.Rules().FindId("CheckIn", taken.ever + 1);
  if (!day) throw Refusal("You have taken every day of the calendar.");
  if (day->Whole("video") == 1 && day->Whole("interstitial") == 0) NeedVideo(request);
  AddEvent(request, "check-in");
  Pay(request, {Currency::credit, day->Whole("reward"), "check-in"});
  Json state = CheckInState(request);
  request.TellAfter("S2C_info", {{"basic", {{"daily_check_in", state}}}});
  TellOthers(request, day->Whole("reward"));
  return {{"credit", day->Whole("reward")}, {"daily_check_in", state}};
}

// The days of the table in turn. Nothing once today's is taken.
Json SignInState(const Request& request) {
  const EventCount taken = CountEvents(request, "sign-in");
  const Table& days = request.Rules().Rows("QMCheckIn");
  if (days.empty() || taken.today > 0) return nullptr;
  Json credits = Json::array();
  for (const TableRow& day : days) {
    const Booking reward = SignInReward(request, day);
    credits.push_back(static_cast<int64_t>(FromUnits(reward.currency, reward.change)));
  }
  return {{"credits", credits},
          {"days", taken.ever % days.size()},
          {"extra_days", Json::array()},
          {"extra_gots", std::vector<int>(days.size())}};
}

Json DailySignIn(const Request& request) {
  const Json state = SignInState(request);
  if (state.is_null()) throw Refusal("You have signed in today. Come back tomorrow!");
  const Booking reward = SignInReward(request, request.Rules().Rows("QMCheckIn")[state["days"]]);
  AddEvent(request, "sign-in");
  Pay(request, reward);
  return {{"credit", reward.currency == Currency::credit ? reward.change : 0},
          {"days", state["days"]},
          {"extra", false},
          {"daily_sign_in", SignInState(request.AtPresent())}};
}

}  // namespace velomir::server
