#include "server/handlers.h"
#include "server/news.h"
#include "server/rewards.h"
#include "server/text.h"
#include "server/videos.h"

namespace velomir::server {

// Partners tell what a player has earned with them, and pay for it. Here the played phone does, with the key
// with which it proves sign-ins; for real partners this takes the word of their servers.
Json EarnOffer(const Request& request) {
  const std::string id = request.Text("id");
  const int64_t credit = request.Whole("credit");
  if (credit <= 0 || !IsProvedFor(request, "offer", id + ":" + std::to_string(credit)))
    throw Refusal("Offer_Unproved");
  if (CountRewards(request, "offer " + id) > 0) throw Refusal("Received_Already");
  Book(request, {Currency::credit, credit, "offer " + id});
  TellBalance(request, Currency::credit);
  // Partners pay when they like, wherever the player is by then.
  TellNews(request, request.Rules().Write("Offer_Paid", {WriteNumber(credit)}), 1);
  return nullptr;
}

}  // namespace velomir::server
