#include "server/gifts.h"

#include <regex>

namespace velomir::server {
namespace {

// 0 where there are no gifts.
int64_t AgeForGifts(const Request& request) {
  const Json& rules = request.game.rules;
  return rules["gift_regions"].value(rules["country"].get<std::string>(), 0);
}

std::string BirthOf(const Request& request) {
  return request.Db().Row("SELECT birth FROM players WHERE id = ?", request.Player())["birth"];
}

std::string MonthBefore(const Request& request, int64_t years) {
  // On 29 February there may be no such day in that year.
  return request.Db().Row("SELECT strftime('%Y-%m', ?, 'unixepoch', 'start of month', ?) AS month",
                          request.Now(), "-" + std::to_string(years) + " years")["month"];
}

}  // namespace

// The day of birth isn't known, so the month of the birthday has to be over.
bool HasGifts(const Request& request) {
  const int64_t age = AgeForGifts(request);
  const std::string birth = BirthOf(request);
  return age > 0 && !birth.empty() && birth < MonthBefore(request, age);
}

void CheckGifts(const Request& request, const std::string& what) {
  if (HasGifts(request)) return;
  const int64_t age = AgeForGifts(request);
  if (age == 0) throw Refusal(what + "_Not_Here");
  throw Refusal(what + "_Age", {std::to_string(age)});
}

int64_t AgeToConfirm(const Request& request) {
  return BirthOf(request).empty() ? AgeForGifts(request) : 0;
}

std::string MonthOfMinors(const Request& request) {
  constexpr int64_t kUsual = 18;
  const int64_t age = AgeForGifts(request);
  return MonthBefore(request, age > 0 ? age : kUsual);
}

void StateBirth(const Request& request, const std::string& month) {
  static const std::regex shape("[0-9]{4}-(0[1-9]|1[0-2])");
  constexpr int64_t kOldest = 120;
  if (!std::regex_match(month, shape) || month > MonthBefore(request, 0) ||
      month < MonthBefore(request, kOldest))
    throw Refusal("Birth_Wrong");
  request.Db().Run("UPDATE players SET birth = ? WHERE id = ? AND birth = ''", month, request.Player());
  request.TellBefore("S2C_info", {{"basic", {{"gifts_switch", HasGifts(request)}, {"gifts_age", 0}}}});
}

}  // namespace velomir::server
