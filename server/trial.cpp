#include "server/trial.h"

#include "server/events.h"
#include "server/handlers.h"
#include "server/invitation.h"
#include "server/orders.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

constexpr double kHourSeconds = 3600;
constexpr double kLongestVideo = 180;  // one that was offered in time counts

Json Player(const Request& request) {
  return request.Db().Row("SELECT online, seen FROM players WHERE id = ?", request.Player());
}

// Only this order costs nothing. A refused one gives the card back.
bool IsGot(const Request& request) {
  return !request.Db()
              .Row("SELECT id FROM valid_orders WHERE player = ? AND kind = 'cash' AND price = 0",
                   request.Player())
              .is_null();
}

}  // namespace

Json TrialState(const Request& request) {
  Json player = Player(request);
  EventCount adverts = CountEvents(request.AtPresent(), "trial advert");
  return {{"is_got", IsGot(request)},
          {"last_ad_time", adverts.lastTime},
          {"today_watchad_cnt", adverts.today},
          {"valid_online_time", player["online"]},
          {"last_beat_time", player["seen"]}};
}

void CheckTrial(const Request& request) {
  const Json& conf = request.game.conf["paypal_trial"];
  if (IsGot(request)) throw Refusal("Trial_Had");
  if (Player(request)["online"] < conf["require_online_time"].get<double>() * kHourSeconds)
    throw Refusal("Trial_Play");
  if (CountFriends(request) < conf["require_friends_count"]) throw Refusal("Trial_Friends");
}

// An advert for the trial saves waiting time. Status 0: granted.
Json ReduceTrialTime(const Request& request) {
  const Json& conf = request.game.conf["paypal_trial"];
  EventCount adverts = CountEvents(request, "trial advert");
  double missing =
      conf["require_online_time"].get<double>() * kHourSeconds - Player(request)["online"].get<double>();
  bool tooOften = adverts.today >= kMostShown * conf["ads_daily_limit"].get<int64_t>();
  bool almostThere =
      missing + kLongestVideo <= conf["ads_cooling_time_threshold"].get<double>() * kHourSeconds;
  if ((tooOften || almostThere) && !request.IsLate()) return {{"status", 1}};
  NeedVideo(request);
  AddEvent(request, "trial advert");
  request.Db().Run("UPDATE players SET online = online + ? WHERE id = ?",
                   static_cast<int64_t>(conf["ads_reduce_time"].get<double>() * kHourSeconds),
                   request.Player());
  request.TellAfter("S2C_info", {{"paypal_trial", TrialState(request)}});
  return {{"status", 0}};
}

}  // namespace velomir::server
