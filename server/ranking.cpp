#include "server/handlers.h"
#include "server/info.h"
#include "server/videos.h"

// The players of the week, by the best score that each has ever had. A season begins on Monday; players enter
// when they play. Anybody can invent players who say they have played well, so others see only those who have
// shown that they are none: see IsKnown. The others see themselves in their place.

namespace velomir::server {
namespace {

constexpr int64_t kWeekDays = 7;
constexpr size_t kTopSize = 50;

// What the rules give for a perfect round. Each card is turned up once, and those of the waste earn most by
// way of a column.
double PerfectScore(const Tables& tables) {
  constexpr int kFaceDown = 21, kDealt = 28, kOfWaste = 24;
  enum Step { turnedUp, wasteToFoundation, columnToFoundation, wasteToColumn };
  const auto points = [&](Step step) {
    const TableRow* row = tables.FindId("ScoreSettle", step);
    return row ? std::max(row->Number("score"), row->Number("exScore")) : 0;
  };
  return kFaceDown * points(turnedUp) + kDealt * points(columnToFoundation) +
         kOfWaste * std::max(points(wasteToFoundation), points(wasteToColumn) + points(columnToFoundation));
}

// Days since a Monday, by the date of players who sleep when one begins.
int64_t CountDays(const Request& request) {
  constexpr int64_t kToMonday = 3;  // the first day of the calendar was a Thursday
  return (request.game.clock.StartOf(request.Today()) + kDaySeconds / 2) / kDaySeconds + kToMonday;
}
int64_t Season(const Request& request) {
  return CountDays(request) / kWeekDays;
}
int64_t NextSeasonTime(const Request& request) {
  return request.game.clock.StartOf(request.Today() + kWeekDays - CountDays(request) % kWeekDays);
}

// A player's score and the place that it has, null without one: all in better levels, and those before them
// in their own. `unlisted` is the score of somebody whom others don't see yet.
Json FindPlace(const Request& request, int64_t season, int64_t player, int64_t unlisted = 0) {
  return request.Db().Row(
      "WITH own AS (SELECT season, player, score, time FROM scores WHERE season = ?1 AND player = ?2 "
      "  UNION ALL SELECT ?1, ?2, ?3, 1e18 WHERE ?3 > 0) "
      "SELECT score, 1 "
      "+ (SELECT ifnull(sum(players), 0) FROM score_levels "
      "   WHERE season = own.season AND level > min(own.score / 20, 5000)) "
      "+ (SELECT count(*) FROM scores WHERE season = own.season AND score > own.score "
      "   AND score < iif(own.score < 100000, own.score / 20 * 20 + 20, 1e18)) "
      "+ (SELECT count(*) FROM scores WHERE season = own.season AND score = own.score "
      "   AND (time, player) < (own.time, own.player)) AS num FROM own",
      season, player, unlisted);
}

Json Record(const Request& request, int64_t season, int64_t player, const Json& place) {
  const Json past = FindPlace(request, season - 1, player);
  const int64_t change = past.is_null() ? 0 : past["num"].get<int64_t>() - place["num"].get<int64_t>();
  Json record = {
      {"name", PublicName(request, player)}, {"icon", PublicIcon(request, player)}, {"sub_score", 0}};
  record.update(place);
  record["change_num"] = change;
  return record;
}

// The best players, until one of them changes.
const Json& Top(const Request& request, int64_t season) {
  std::map<int64_t, Json>& tops = request.game.tops;
  if (auto known = tops.find(season); known != tops.end()) return known->second;
  Json top = Json::array();
  for (const Json& row : request.Db().Rows(
           "SELECT player, score FROM scores WHERE season = ? ORDER BY score DESC, time, player LIMIT ?",
           season, static_cast<int64_t>(kTopSize)))
    top.push_back(Record(request, season, row["player"], {{"score", row["score"]}, {"num", top.size() + 1}}));
  constexpr size_t kShown = 2;
  if (tops.size() >= kShown) tops.clear();
  return tops[season] = std::move(top);
}

// The list as somebody sees it whom others don't see yet.
Json WithOwn(Json top, const Json& own) {
  const size_t before = own["num"].get<size_t>() - 1;
  if (before >= kTopSize || before > top.size()) return top;
  for (size_t i = before; i < top.size(); ++i) top[i]["num"] = i + 2;
  top.insert(top.begin() + static_cast<std::ptrdiff_t>(before), own);
  if (top.size() > kTopSize) top.erase(kTopSize);
  return top;
}

Json RankingData(const Request& request, bool personalOnly) {
  int64_t season = Season(request);
  const int64_t unlisted = IsKnown(request) ? 0 : BestScore(request);
  const Json place = FindPlace(request, season, request.Player(), unlisted);
  Json own = place.is_null() ? Json{{"name", PublicName(request, request.Player())}}
                             : Record(request, season, request.Player(), place);
  if (unlisted) own["unseen"] = true;
  Json top = personalOnly ? Json::array() : Top(request, season);
  Json current = {{"num", std::to_string(season)},
                  {"ranking", unlisted && !personalOnly ? WithOwn(std::move(top), own) : std::move(top)},
                  {"personal_ranking", own}};
  Json past = {{"num", std::to_string(season - 1)},
               {"ranking", personalOnly ? Json::array() : Top(request, season - 1)}};
  return {{"next_season_time", NextSeasonTime(request)}, {"cur_season", current}, {"pre_season", past}};
}

}  // namespace

// The rocket triples points, and takes a video. A subscription adds half of them.
double HighestScore(const Request& request) {
  const Seen seen = SeenOn(request, kAllDays);
  const bool isSubscriber =
      !request.Db().Row("SELECT 1 FROM purchases WHERE player = ? LIMIT 1", request.Player()).is_null();
  const double factor = 1 + (seen.videos > 0 ? 2 : 0) + (isSubscriber ? 0.5 : 0);
  const double played = static_cast<double>(seen.seconds) / kShortestRound;
  const double possible =
      request.game.pastTables.Highest("perfect score", PerfectScore) * factor * std::min(played, 1.0);
  // What was possible when it was played stays a record.
  const double known = request.Db().Row("SELECT ifnull(max(score), 0) AS n FROM scores WHERE player = ?",
                                        request.Player())["n"];
  return std::max(possible, known);
}

int64_t BestScore(const Request& request) {
  const double score = PreferenceNumber(request, "max_score");
  return score > 0 && score <= HighestScore(request) ? static_cast<int64_t>(score) : 0;
}

void RecordScore(const Request& request) {
  const int64_t score = BestScore(request);
  if (score == 0 || !IsKnown(request)) return;
  const int64_t season = Season(request);
  const int changed = request.Db().Run(
      "INSERT INTO scores VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET score = excluded.score, "
      "time = excluded.time WHERE excluded.score > score",
      season, request.Player(), score, request.Now());
  auto top = request.game.tops.find(season);
  if (!changed || top == request.game.tops.end()) return;
  if (top->second.size() < kTopSize || score >= top->second.back()["score"]) request.game.tops.erase(top);
}

void TellRanking(const Request& request) {
  request.TellAfter("S2C_ranking_v2", RankingData(request, false));
}

Json Ranking(const Request& request) {
  if (request.Text("name", "max_score") != "max_score") throw Refusal("Ranking_Unknown");
  return RankingData(request, request.Flag("personal_only"));
}

}  // namespace velomir::server
