#include "server/handlers.h"
#include "server/info.h"
#include "server/videos.h"

// The best scores of the week. A season begins on Monday; players enter with the best score they have when
// they play.

namespace velomir::server {
namespace {

constexpr int64_t weekDays = 7;
constexpr int64_t daysToMonday = 3;  // the first day of the calendar was a Thursday
constexpr int topSize = 50;

// What the rules give for a perfect round. Each card is turned up once, and those of the waste earn most by
// way of a column.
double PerfectScore(const Tables& tables) {
  constexpr int faceDown = 21, dealt = 28, ofWaste = 24;
  enum Step { turnedUp, wasteToFoundation, columnToFoundation, wasteToColumn };
  const auto points = [&](Step step) {
    const TableRow* row = tables.FindId("ScoreSettle", step);
    return row ? std::max(row->Number("score"), row->Number("exScore")) : 0;
  };
  return faceDown * points(turnedUp) + dealt * points(columnToFoundation) +
         ofWaste * std::max(points(wasteToFoundation), points(wasteToColumn) + points(columnToFoundation));
}

int64_t Season(const Request& request) {
  return (request.Today() + daysToMonday) / weekDays;
}
int64_t StartOf(int64_t season) {
  return (season * weekDays - daysToMonday) * daySeconds;
}

// A player's place, 0 without a score: all in better levels, and those before them in their own.
int64_t PlaceOf(const Request& request, int64_t season, int64_t player) {
  Json place = request.Db().Row(
      "SELECT 1 "
      "+ (SELECT ifnull(sum(players), 0) FROM score_levels "
      "   WHERE season = own.season AND level > min(own.score / 20, 5000)) "
      "+ (SELECT count(*) FROM scores WHERE season = own.season AND score > own.score "
      "   AND score < iif(own.score < 100000, own.score / 20 * 20 + 20, 1e18)) "
      "+ (SELECT count(*) FROM scores WHERE season = own.season AND score = own.score "
      "   AND (time, player) < (own.time, own.player)) AS num "
      "FROM scores AS own WHERE season = ? AND player = ?",
      season, player);
  return place.is_null() ? 0 : place["num"].get<int64_t>();
}

Json Record(const Request& request, int64_t season, int64_t player, int64_t place) {
  const int64_t past = PlaceOf(request, season - 1, player);
  Json record = request.Db().Row(
      "SELECT score, name, icon, 0 AS sub_score "
      "FROM scores JOIN players ON id = player WHERE season = ? AND player = ?",
      season, player);
  record.update({{"num", place}, {"change_num", past ? past - place : 0}});
  return record;
}

// The best players, until one of them changes.
const Json& Top(const Request& request, int64_t season) {
  std::map<int64_t, Json>& tops = request.game.tops;
  if (auto known = tops.find(season); known != tops.end()) return known->second;
  Json top = Json::array();
  for (const Json& row : request.Db().Rows(
           "SELECT player FROM scores WHERE season = ? ORDER BY score DESC, time, player LIMIT ?", season,
           topSize))
    top.push_back(Record(request, season, row["player"], static_cast<int64_t>(top.size()) + 1));
  constexpr size_t shown = 2;
  if (tops.size() >= shown) tops.clear();
  return tops[season] = std::move(top);
}

Json RankingData(const Request& request, bool personalOnly) {
  int64_t season = Season(request);
  const int64_t place = PlaceOf(request, season, request.Player());
  Json own = place ? Record(request, season, request.Player(), place)
                   : Json{{"name", DisplayName(request, request.Player())}};
  Json current = {{"num", std::to_string(season)},
                  {"ranking", personalOnly ? Json::array() : Top(request, season)},
                  {"personal_ranking", own}};
  Json past = {{"num", std::to_string(season - 1)},
               {"ranking", personalOnly ? Json::array() : Top(request, season - 1)}};
  return {{"next_season_time", StartOf(season + 1)}, {"cur_season", current}, {"pre_season", past}};
}

}  // namespace

// The rocket triples points, and takes a video. A subscription adds half of them.
double HighestScore(const Request& request) {
  const Seen seen = SeenOn(request, allDays);
  const bool isSubscriber =
      !request.Db().Row("SELECT 1 FROM purchases WHERE player = ? LIMIT 1", request.Player()).is_null();
  const double factor = 1 + (seen.videos > 0 ? 2 : 0) + (isSubscriber ? 0.5 : 0);
  const double played = static_cast<double>(seen.seconds) / shortestRound;
  return PerfectScore(request.Rules()) * factor * std::min(played, 1.0);
}

int64_t BestScore(const Request& request) {
  const double score = PreferenceNumber(request, "max_score");
  return score > 0 && score <= HighestScore(request) ? static_cast<int64_t>(score) : 0;
}

void RecordScore(const Request& request) {
  const int64_t score = BestScore(request);
  if (score == 0) return;
  const int64_t season = Season(request);
  const int changed = request.Db().Run(
      "INSERT INTO scores VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET score = excluded.score, "
      "time = excluded.time WHERE excluded.score > score",
      season, request.Player(), score, request.Now());
  auto top = request.game.tops.find(season);
  if (!changed || top == request.game.tops.end()) return;
  if (top->second.size() < size_t{topSize} || score >= top->second.back()["score"])
    request.game.tops.erase(top);
}

void TellRanking(const Request& request) {
  request.TellAfter("S2C_ranking_v2", RankingData(request, false));
}

Json Ranking(const Request& request) {
  if (request.Text("name", "max_score") != "max_score") throw Refusal("There is no such ranking.");
  return RankingData(request, request.Flag("personal_only"));
}

}  // namespace velomir::server
