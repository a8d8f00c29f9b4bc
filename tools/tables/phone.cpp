#include "phone.h"

#include <fmt/format.h>

#include <chrono>

#include "operation.h"
#include "server/log.h"
#include "server/text.h"

namespace velomir {
namespace {

constexpr const char* kKey = "proves videos and accounts";

std::string BirthOf(int age, int64_t now) {
  const std::chrono::sys_days today{std::chrono::floor<std::chrono::days>(std::chrono::seconds(now))};
  return fmt::format("{}-01", int{std::chrono::year_month_day(today).year()} - age);
}

}  // namespace

ServerWorld::ServerWorld(const Json& tables, const Json& operation)
    : rules(tables),
      game(database, rules, operation),
      diamondsOfDollar(DiamondsOfDollar(operation)),
      offerChanged(rules.Write("Offer_Changed")) {
  server::isLogSilent = true;
  game.signInKey = kKey;
}

Phone::Phone(ServerWorld& world, int age) : world_(&world) {
  const Json login = LogIn();
  uid_ = login["uid"];
  secret_ = login["secret"];
  code = login["invite_code"];
  Ask("C2S_set_personal", {{"birth", BirthOf(age, world.game.clock.Now())}});
  Ask("C2S_preferences", {{"max_score", 4900}});
}

std::optional<Json> Phone::Ask(const std::string& type, const Json& data, int64_t daysAgo,
                               const std::string& terms) {
  const int64_t time = world_->game.clock.Now() - daysAgo * server::kDaySeconds;
  const std::string text = Json{{"type", type}, {"data", data}, {"time", time}, {"terms", terms}}.dump();
  for (const std::string& answerText : world_->game.Handle(session, text)) {
    const Json answer = Json::parse(answerText);
    if (answer["type"] != "S2C" + type.substr(3)) continue;
    if (answer["err"] == world_->offerChanged) return Ask(type, data, daysAgo, answer["data"]["new_terms"]);
    if (!answer["err"].is_null()) return refusal = answer["err"], std::nullopt;
    world_->taken.insert(type);
    return answer["data"];
  }
  return {};
}

Json Phone::LogIn() {
  return *Ask("C2S_reg_login", {{"crypt_info", {{"uid", uid_}, {"secret", secret_}}}});
}

bool Phone::SignIn() {
  return Ask("C2S_sign_in", {{"type", "google"}, {"id", "1"}, {"token", server::Sign(kKey, "google:1")}})
      .has_value();
}

void Phone::Watch(int videos) {
  for (; videos > 0; --videos) {
    const std::string id = server::RandomText(20);
    Ask("C2S_video_watched", {{"id", id}, {"proof", server::Sign(kKey, "video:" + uid_ + ":" + id)}});
  }
}

bool Phone::Order(const std::string& type, Json data) {
  data["redeem_email"] = server::RandomText(10) + "@example.com";
  return Ask(type, data).has_value();
}

}  // namespace velomir
