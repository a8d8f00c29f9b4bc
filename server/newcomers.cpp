#include "server/newcomers.h"

#include "server/joining.h"

namespace velomir::server {
namespace {

// Schools and phone networks have many players, so as many may come at once as on a whole day.
constexpr std::chrono::minutes kPauseOfNewcomers(1);
constexpr std::chrono::hours kMostNewcomers(24);

Budget::Clock::time_point BudgetTime(const Request& request) {
  return Budget::Clock::time_point(std::chrono::seconds(request.Now()));
}

}  // namespace

void LetIn(const Request& newcomer) {
  using std::chrono::seconds;
  const std::string& network = newcomer.session.network;
  if (network.empty()) return;
  Budget& newcomers = newcomer.game.newcomers;
  const auto wait = newcomers.GetAhead(network, BudgetTime(newcomer)) + kPauseOfNewcomers - kMostNewcomers;
  if (wait > seconds(0)) throw MustWait(std::chrono::ceil<seconds>(wait).count());
  newcomers.Spend(network, kPauseOfNewcomers, BudgetTime(newcomer));
}

void LetInAnother(const Request& request) {
  if (request.Db().Row("SELECT videos FROM players WHERE id = ?", request.Player())["videos"] != 1) return;
  request.game.newcomers.Spend(request.session.network, -kPauseOfNewcomers, BudgetTime(request));
}

bool Game::HasRoomToday(int64_t player) {
  constexpr int64_t kMostWithout = 2000, kMostForVideo = 100;
  const Json today =
      database.Row("SELECT operations, videos FROM days WHERE player = ? AND day = ?", player, clock.Day());
  return today.is_null() ||
         today["operations"] < kMostWithout + kMostForVideo * today["videos"].get<int64_t>();
}

// Played cards have short answers, by the hundred. Of the others, strangers need few.
void Game::TakeRoom(int64_t player, bool isShort) {
  constexpr int64_t kOfStranger = 40;
  const bool isDear = !isShort && database.Row("SELECT id FROM known_players WHERE id = ?", player).is_null();
  database.Run(
      "INSERT INTO days (player, day, operations) VALUES (?, ?, ?) "
      "ON CONFLICT DO UPDATE SET operations = operations + excluded.operations",
      player, clock.Day(), isDear ? kOfStranger : 1);
}

namespace {

// 0 if none of these players is one.
int64_t FindOldGuest(const Request& request, int64_t first, int64_t last) {
  const Json guest = request.Db().Row(
      "SELECT id FROM players WHERE id BETWEEN ? AND ? AND seen < ? AND login_days = 1 AND joined IS NULL "
      "AND NOT EXISTS (SELECT 1 FROM known_players WHERE id = players.id) "
      "AND NOT EXISTS (SELECT 1 FROM orders WHERE player = players.id) "
      "AND NOT EXISTS (SELECT 1 FROM players AS friend WHERE invited_by = players.id AND friend_since > 0) "
      "ORDER BY id LIMIT 1",
      first, last, request.Now() - kRememberedDays * kDaySeconds);
  return guest.is_null() ? 0 : guest["id"].get<int64_t>();
}

void Forget(Database& database, int64_t player) {
  static const std::vector<std::string> deletions = [] {
    std::vector<std::string> statements;
    for (const TableJoining& table : TableJoinings())
      if (table.table != std::string_view("players"))
        statements.push_back("DELETE FROM " + std::string(table.table) + " WHERE player = ?");
    statements.emplace_back("DELETE FROM players WHERE id = ?");
    return statements;
  }();
  for (const std::string& deletion : deletions) database.Run(deletion.c_str(), player);
}

}  // namespace

void ForgetOldGuest(const Request& request) {
  constexpr int64_t kLookedAt = 100, kMostFriends = 100;
  int64_t& next = request.game.nextLookedAt;
  // The newest stays: its number would be given again, and a connection may still know it.
  const int64_t newest = request.Db().Row("SELECT max(id) AS id FROM players")["id"];
  if (next >= newest) next = 1;
  const int64_t guest = FindOldGuest(request, next, std::min(next + kLookedAt, newest) - 1);
  next = guest ? guest : next + kLookedAt;
  if (!guest) return;
  // Who has entered the guest's code, and has watched no video either.
  const int friends = request.Db().Run(
      "UPDATE players SET invited_by = NULL "
      "WHERE id IN (SELECT id FROM players WHERE invited_by = ? LIMIT ?)",
      guest, kMostFriends);
  if (friends < kMostFriends) Forget(request.Db(), guest);
}

}  // namespace velomir::server
