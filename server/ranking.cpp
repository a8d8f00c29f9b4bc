#include "server/handlers.h"
#include "server/info.h"

// The best scores of the week. A season begins on Monday; players enter with the best score they have when
// they play.

namespace velomir::server {
namespace {

constexpr int64_t weekDays = 7;
constexpr int64_t daysToMonday = 3;  // the first day of the calendar was a Thursday

int64_t Season(const Request& request) {
  return (request.Today() + daysToMonday) / weekDays;
}
int64_t StartOf(int64_t season) {
  return (season * weekDays - daysToMonday) * daySeconds;
}

// Places of one season, and how they changed since the one before. Player 0: the best fifty.
Json Places(const Request& request, int64_t season, int64_t player) {
  return request.Db().Rows(
      "WITH ranked AS (SELECT season, player, score, "
      "  row_number() OVER (PARTITION BY season ORDER BY score DESC, time) AS num "
      "  FROM scores WHERE season IN (?1, ?1 - 1)) "
      "SELECT ranked.score, ranked.num, ifnull(nullif(nick, ''), invite_code) AS name, icon, "
      "  ifnull(past.num - ranked.num, 0) AS change_num, 0 AS sub_score "
      "FROM ranked JOIN players ON players.id = ranked.player "
      "LEFT JOIN ranked AS past ON past.player = ranked.player AND past.season = ?1 - 1 "
      "WHERE ranked.season = ?1 AND (ranked.player = ?2 OR (?2 = 0 AND ranked.num <= 50)) ORDER BY "
      "ranked.num",
      season, player);
}

Json RankingData(const Request& request, bool personalOnly) {
  int64_t season = Season(request);
  Json own = Places(request, season, request.Player());
  Json current = {
      {"num", std::to_string(season)},
      {"ranking", personalOnly ? Json::array() : Places(request, season, 0)},
      {"personal_ranking", own.empty() ? Json{{"name", DisplayName(request, request.Player())}} : own[0]}};
  Json past = {{"num", std::to_string(season - 1)},
               {"ranking", personalOnly ? Json::array() : Places(request, season - 1, 0)}};
  return {{"next_season_time", StartOf(season + 1)}, {"cur_season", current}, {"pre_season", past}};
}

}  // namespace

void RecordScore(const Request& request) {
  auto score = static_cast<int64_t>(std::clamp(PreferenceNumber(request, "max_score"), 0.0, 2e9));
  if (score > 0)
    request.Db().Run(
        "INSERT INTO scores VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET score = excluded.score, "
        "time = excluded.time WHERE excluded.score > score",
        Season(request), request.Player(), score, request.Now());
}

void TellRanking(const Request& request) {
  request.TellAfter("S2C_ranking_v2", RankingData(request, false));
}

Json Ranking(const Request& request) {
  if (request.Text("name", "max_score") != "max_score") throw Refusal("There is no such ranking.");
  return RankingData(request, request.Flag("personal_only"));
}

}  // namespace velomir::server
