#include "server/news.h"

#include "server/info.h"

namespace velomir::server {

// However much happens, there is nothing new before that many seconds are over.
constexpr int64_t kPause = 20;

void TellNews(const Request& request, const std::string& sentence, int64_t importance) {
  request.TellAfter("S2C_broadcast", {{"pri", importance}, {"msg", {{"def", sentence}}}, {"pg", ""}});
}

void TellEverybody(const Request& request, std::string sentence) {
  if (IsKnown(request)) request.game.nextNews = {std::move(sentence), request.Player()};
}

void TellLatestNews(const Request& request) {
  News &latest = request.game.news, &next = request.game.nextNews;
  if (!next.sentence.empty() && request.Now() >= latest.time + kPause) {
    latest = std::exchange(next, {});
    latest.time = request.Now();
  }
  if (std::exchange(request.session.newsTime, latest.time) == latest.time) return;
  if (latest.sender != request.Player()) TellNews(request, latest.sentence);
}

}  // namespace velomir::server
