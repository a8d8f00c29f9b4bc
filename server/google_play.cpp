#include "server/google_play.h"

#include <algorithm>

#include "server/orders.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

constexpr int64_t kDollarsOfCard = 2;
constexpr const char* kCollectedCard = "collected card";  // the type of its order

int64_t CardsOffered(const Request& request) {
  return std::max<int64_t>(static_cast<int64_t>(request.Rules().Rows("GpCard").size()) - 1, 0);
}

int64_t CardsCollected(const Request& request) {
  const int64_t videos = request.Db().Row("SELECT count(*) AS n FROM videos WHERE player = ? AND scene = ?",
                                          request.Player(), kGooglePlayVideo)["n"];
  return std::min(videos, CardsOffered(request));
}

int64_t CardsOrdered(const Request& request) {
  return request.Db().Row("SELECT count(*) AS n FROM valid_orders WHERE player = ? AND type = ?",
                          request.Player(), kCollectedCard)["n"];
}

}  // namespace

Json GooglePlayCounts(const Request& request) {
  if (CardsOffered(request) == 0) return Json::object();
  const int64_t collected = CardsCollected(request);
  return {{"googlePlayCardID", collected + 1},
          {"totalGooglePlayCardReward",
           std::max<int64_t>(collected - CardsOrdered(request), 0) * kDollarsOfCard}};
}

bool HasGooglePlayCard(const Request& request) {
  return CardsCollected(request) < CardsOffered(request);
}

void OrderGooglePlayCard(const Request& request) {
  if (CardsCollected(request) <= CardsOrdered(request)) throw Refusal("Card_Not_Yet");
  Place(request, {"gift", 0, Currency::credit, 0, kDollarsOfCard, "USD", request.game.rules["country"],
                  "Google Play", kCollectedCard, ActiveDaysFor(request.Rules(), kDollarsOfCard)});
  request.TellAfter("S2C_video_watched", VideoCounts(request));
}

}  // namespace velomir::server
