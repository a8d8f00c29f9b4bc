#include "server/videos.h"

#include <algorithm>

#include "server/events.h"
#include "server/google_play.h"
#include "server/handlers.h"
#include "server/invitation.h"
#include "server/newcomers.h"
#include "server/text.h"

namespace velomir::server {
namespace {

// The network that showed the video has to say that this player watched it to its end. Here the played phone
// does, with the key with which it proves sign-ins; for real adverts this checks the network's receipt.
bool IsProved(const Request& request, const std::string& id) {
  constexpr size_t kLongest = 100;
  return !id.empty() && id.size() <= kLongest && IsProvedFor(request, "video", id);
}

}  // namespace

bool IsProvedFor(const Request& request, const std::string& kind, const std::string& what) {
  const Json names = request.Db().Rows("SELECT uid FROM players WHERE id IN (?, ?)", request.Player(),
                                       request.session.device);
  return std::any_of(names.begin(), names.end(), [&](const Json& name) {
    const std::string text = kind + ":" + name["uid"].get<std::string>() + ":" + what;
    return IsSigned(request.game.signInKey, text, request.Text("proof"));
  });
}

int64_t ActiveDays(const Request& request) {
  return request.Db().Row("SELECT shared_days + active_days AS n FROM players WHERE id = ?",
                          request.Player())["n"];
}

// These open cash cards. What opened a card that two players had before they became one opens no other.
Json VideoCounts(const Request& request) {
  const Json used = request.Db().Row(
      "SELECT ifnull(sum(needed_videos), 0) AS videos, ifnull(sum(needed_days), 0) AS days FROM valid_orders "
      "WHERE player = ? AND is_double",
      request.Player());
  Json counts = request.Db().Row(
      "SELECT videos - ?1 AS allVideo, ifnull((SELECT videos FROM days WHERE player = players.id AND "
      "  day = ?2), 0) AS todayVideo FROM players WHERE id = ?3",
      used["videos"].get<int64_t>(), request.Today(), request.Player());
  counts["allActiveDays"] = ActiveDays(request) - used["days"].get<int64_t>();
  counts["propUseCount1"] = counts["allVideo"];
  counts.update(GooglePlayCounts(request));
  return counts;
}

bool SpendVideo(const Request& request) {
  return request.Db().Run(
             "UPDATE days SET spent = spent + 1 WHERE player = ?1 AND day = "
             "(SELECT min(day) FROM days WHERE player = ?1 AND day >= ?2 AND spent < videos)",
             request.Player(), request.Today() - kLongestAwayDays) > 0;
}

void NeedVideo(const Request& request) {
  if (!SpendVideo(request)) throw Refusal(kNoVideo);
}

Seen SeenOn(const Request& request, int64_t lastDays) {
  const char* watched =
      lastDays == kAllDays
          ? "SELECT videos - (SELECT ifnull(sum(videos), 0) FROM days WHERE player = ?1 AND day > ?2) AS n "
            "FROM players WHERE id = ?1"
          : "SELECT ifnull(sum(videos), 0) AS n FROM (SELECT videos FROM days WHERE player = ?1 AND day <= "
            "?2 "
            "  ORDER BY day DESC LIMIT ?3)";
  const int64_t videos = request.Db().Row(watched, request.Player(), request.Day(), lastDays)["n"];
  const int64_t since = request.Now() - request.session.regTime;
  return {videos, lastDays == kAllDays ? since : std::min(since, lastDays * kDaySeconds)};
}

namespace {

// On which it was watched, as the phone says. It tells so at once, or as soon as it is back: so few are older
// than yesterday, and nobody makes a month of active days in one.
int64_t DayOfVideo(const Request& request) {
  constexpr const char* kLate = "late video";
  if (request.Day() >= request.Today() - 1) return request.Day();
  const Request now = request.AtPresent();
  if (CountEvents(now, kLate).today >= request.Rules().Constant("videosOfActiveDay")) return request.Today();
  AddEvent(now, kLate);
  return request.Day();
}

}  // namespace

// Each video counts once, however often its receipt comes.
Json WatchVideo(const Request& request) {
  const std::string id = request.Text("id");
  if (!IsProved(request, id)) throw Refusal("Video_Unproved");
  const int64_t cents = GooglePlayCents(request);
  const int counted = request.Db().Run("INSERT OR IGNORE INTO videos VALUES (?, ?, ?)", ShortDigest(id),
                                       request.Player(), cents);
  if (counted) {
    request.Db().Run(
        "INSERT INTO days (player, day, videos, spent, needed) VALUES (?, ?, 1, ?, ?) "
        "ON CONFLICT DO UPDATE SET videos = videos + 1, spent = spent + excluded.spent, "
        "needed = min(ifnull(needed, excluded.needed), excluded.needed)",
        request.Player(), DayOfVideo(request), cents != 0, request.Rules().Constant("videosOfActiveDay"));
    LetInAnother(request);
    PayInviter(request);
    RecordScore(request);  // others may see it now
  }
  return VideoCounts(request);
}

}  // namespace velomir::server
