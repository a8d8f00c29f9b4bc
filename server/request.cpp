#include "server/request.h"

#include <algorithm>
#include <cmath>

namespace velomir::server {
namespace {

const Json* Find(const Json& data, const char* name) {
  auto found = data.find(name);
  return found == data.end() || found->is_null() ? nullptr : &*found;
}

[[noreturn]] void Refuse(const char* name) {
  throw Refusal("Request_Wrong", {name});
}

}  // namespace

Json Message(std::string type, Json data, Json error) {
  return {{"type", std::move(type)}, {"err", std::move(error)}, {"data", std::move(data)}};
}

Refusal MustWait(int64_t seconds) {
  Refusal refusal("RELOGIN MUST DELAY");
  refusal.data = {{"must_delay", seconds}};
  return refusal;
}

std::string Request::UntilNextDay() const {
  const int64_t minutes = (game.clock.StartOf(Today() + 1) - Now() + 59) / 60;
  return minutes > 90 ? Rules().Write("Duration_Hours", {std::to_string((minutes + 59) / 60)})
                      : Rules().Write("Duration_Minutes", {std::to_string(minutes)});
}

int64_t Request::Moment() const {
  const int64_t now = Now();
  const int64_t first = std::max(session.regTime, now - kLongestAwayDays * kDaySeconds);
  if (madeAt >= now || madeAt < first) return now;
  const int64_t day = game.clock.DayOf(madeAt);
  const bool isSeen = day == Today() ||
                      !Db().Row("SELECT day FROM days WHERE player = ? AND day = ?", Player(), day).is_null();
  return isSeen ? madeAt : now;
}

std::string Request::Text(const char* name, std::string fallback) const {
  const Json* value = Find(data, name);
  if (!value) return fallback;
  if (!value->is_string() || value->get_ref<const std::string&>().size() > Most::text) Refuse(name);
  return *value;
}

std::string Request::Line(const char* name) const {
  std::string text = Text(name);
  if (text.size() > Most::line) Refuse(name);
  return text;
}

int64_t Request::Whole(const char* name, int64_t fallback) const {
  double value = Number(name, static_cast<double>(fallback));
  if (value != std::floor(value) || std::abs(value) > INT32_MAX) Refuse(name);
  return static_cast<int64_t>(value);
}

double Request::Number(const char* name, double fallback) const {
  const Json* value = Find(data, name);
  if (!value) return fallback;
  if (!value->is_number() || !std::isfinite(value->get<double>())) Refuse(name);
  return *value;
}

bool Request::Flag(const char* name, bool fallback) const {
  const Json* value = Find(data, name);
  if (!value) return fallback;
  if (!value->is_boolean()) Refuse(name);
  return *value;
}

const Json& Request::List(const char* name, size_t most) const {
  static const Json none = Json::array();
  const Json* value = Find(data, name);
  if (!value) return none;
  if (!value->is_array() || value->size() > most) Refuse(name);
  return *value;
}

Request Request::Inside(const char* name) const {
  static const Json none = Json::object();
  const Json* value = Find(data, name);
  if (value && !value->is_object()) Refuse(name);
  return {game, session, notices, value ? *value : none, madeAt, tables, terms};
}

void Request::TellBefore(const char* type, Json data) const {
  notices.before.push_back(Message(type, std::move(data)));
}
void Request::TellAfter(const char* type, Json data) const {
  notices.after.push_back(Message(type, std::move(data)));
}
void Request::TellOther(int64_t player, const char* type, Json data) const {
  notices.letters.push_back({player, Message(type, std::move(data)).dump()});
}

}  // namespace velomir::server
