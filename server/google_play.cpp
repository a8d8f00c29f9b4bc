#include "server/google_play.h"

#include <algorithm>
#include <cmath>

#include "server/orders.h"
#include "server/videos.h"

namespace velomir::server {
namespace {

constexpr int64_t kDollarsOfCard = 2, kCentsOfCard = kDollarsOfCard * 100;
constexpr const char* kVideo = "GOOGLE_PLAY_CARD";        // the offer
constexpr int64_t kWholeCard = -1;                        // in place of the cents that a video has brought
constexpr const char* kCollectedCard = "collected card";  // the type of its order

int64_t CardsOffered(const Request& request) {
  const auto countRows = [](const Tables& tables) {
    return static_cast<double>(tables.Rows("GpCard").size());
  };
  return std::max<int64_t>(std::llround(request.game.pastTables.Highest("Google Play cards", countRows)) - 1,
                           0);
}

int64_t CardsCollected(const Request& request) {
  return request.Db().Row("SELECT count(*) AS n FROM videos WHERE player = ? AND cents = ?", request.Player(),
                          kWholeCard)["n"];
}

// What has been collected and not ordered.
int64_t CentsLeft(const Request& request) {
  const int64_t ordered =
      request.Db().Row("SELECT count(*) AS n FROM valid_orders WHERE player = ? AND type = ?",
                       request.Player(), kCollectedCard)["n"];
  const int64_t parts = request.Db().Row(
      "SELECT ifnull(sum(cents), 0) AS n FROM videos WHERE player = ? AND cents > 0", request.Player())["n"];
  return std::max<int64_t>((CardsCollected(request) - ordered) * kCentsOfCard + parts, 0);
}

}  // namespace

Json GooglePlayCounts(const Request& request) {
  if (CardsOffered(request) == 0) return Json::object();
  return {{"googlePlayCardID", CardsCollected(request) + 1},
          {"totalGooglePlayCardReward", static_cast<double>(CentsLeft(request)) / 100}};
}

int64_t GooglePlayCents(const Request& request) {
  if (request.Text("scene") != kVideo || CardsCollected(request) >= CardsOffered(request)) return 0;
  const double dollars = std::clamp<double>(request.Number("amount"), 0, kDollarsOfCard);
  return dollars > 0 ? std::llround(dollars * 100) : kWholeCard;
}

void OrderGooglePlayCard(const Request& request) {
  if (CentsLeft(request) < kCentsOfCard) throw Refusal("Card_Not_Yet");
  Place(request, {"gift", 0, Currency::credit, 0, kDollarsOfCard, "USD", request.game.rules["country"],
                  "Google Play", kCollectedCard, ActiveDaysFor(request.Rules(), kDollarsOfCard)});
}

}  // namespace velomir::server
