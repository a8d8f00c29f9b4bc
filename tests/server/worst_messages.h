#pragma once

#include <functional>
#include <map>
#include <set>

#include "server/handlers.h"
#include "test_game.h"

namespace velomir::server {

// What programs can say in place of the game: each message with each of its fields as large as the bounds let
// through, and larger. It comes from a newcomer and from somebody who has played for long, where other
// programs have left what they could.
class WorstMessages {
 public:
  // Sends the message, once.
  using Sending = std::function<void()>;
  using Measuring = std::function<void(const std::string& what, const Sending& send)>;

  WorstMessages(TestGame& test, const TestPlayer& regular)
      : test_(test), newcomer_(test), regular_(regular), guest_(test) {
    SignIn(newcomer_, "newcomer");
    SignIn(regular_, "regular");
    SignIn(guest_, "regular");
    regular_.LogIn();
    AddInvented();
  }

  void Send(const Measuring& measure) {
    const Json record = HonestRecord();
    for (TestPlayer* player : {&newcomer_, &regular_}) {
      const std::string who = player == &regular_ ? "regular " : "newcomer ";
      const std::map<std::string, Json> data = HonestData(*player);
      for (const auto& [type, work] : kHandlers) {
        if (!data.contains(type)) throw std::runtime_error("What do games say with " + type + "?");
        SendFields(*player, who, Envelop(type, data.at(type)), "/data", measure);
      }
      // The others read the same.
      SendFields(*player, who, Envelop("C2S_heartbeat", nullptr), "", measure);
      for (const auto& [form, values] : shapes_)
        for (const auto& [name, honest] : record.items())
          SendRecord(*player, who + name + " " + form, {{name, values.first}}, {{name, values.second}},
                     measure);
      const auto& [names, others] = shapes_["counters"];
      SendRecord(*player, who + "names", names, others, measure);
    }
  }

 private:
  // What costs most, by its form: two values that have nothing else in common.
  using Shapes = std::map<std::string, std::pair<Json, Json>>;

  template<class Add>
  static Json Many(int count, const Add& add) {
    Json all;
    for (int i = 0; i < count; ++i) add(all, i);
    return all;
  }
  template<class Make>
  static std::pair<Json, Json> Twice(const Make& make) {
    return {make(0), make(1)};
  }
  // A message has room for little else.
  static Shapes MakeShapes() {
    constexpr int kValues = Most::values - 50, kLevels = Most::depth - 4;
    const auto numbers = [](int first) {
      return Many(kValues, [=](Json& all, int i) { all.push_back(2 * i + first); });
    };
    const auto counters = [](int first) {
      return Many(kValues, [=](Json& all, int i) { all[std::to_string(2 * i + first)] = 1; });
    };
    const auto chains = [](int first) {
      return Many(kValues / (kLevels + 1), [=](Json& all, int i) {
        Json& chain = all[std::to_string(i)] = first;
        for (int level = 0; level < kLevels; ++level) chain = {{"a", chain}};
      });
    };
    // More than a message may have, and as much as the record has room for.
    const auto crowd = [](int first) {
      return std::vector<Json>(Most::record / 3 - 50, first ? Json::object() : Json::array());
    };
    return {{"numbers", Twice(numbers)},
            {"counters", Twice(counters)},
            {"chains", Twice(chains)},
            {"crowd", Twice(crowd)}};
  }

  // One of each kind that becomes one in its own way.
  static Json HonestRecord() {
    return {{"max_score", 2000},
            {"statistic", {{"wonCount", 1}}},
            {"life", {{"Watch_N_videos", 1}}},
            {"daily_challenge", {{"20260305", {{"state", 2}}}}},
            {"claim_achievements", {{"Watch_N_videos", {{"50", {{"reward", 1000}}}}}}},
            {"skinPurchasedList", {10001}},
            {"promises", {{{"name", "one"}}}}};
  }
  static Json Identity(const std::string& id) {
    return {{"type", "google"}, {"id", id}, {"token", Sign("key", "google:" + id)}, {"join", true}};
  }
  static void SignIn(TestPlayer& player, const std::string& id) {
    player.Ask("C2S_sign_in", Identity(id));
    player.LogIn();
  }

  // What games say; lists with one thing of which there could be more.
  std::map<std::string, Json> HonestData(const TestPlayer& player) const {
    const std::string video = Sign("key", "video:" + player.uid + ":one");
    const std::string offer = Sign("key", "offer:" + player.uid + ":one:1");
    const Json order = {{"redeem_email", "ann@example.com"}, {"mobile", "1"}};
    const auto with = [](Json data, const Json& more) {
      data.update(more);
      return data;
    };
    return {
        {"C2S_reg_login",
         {{"info", {{"ver", "1.5"}, {"tz", 1}}},
          {"pg", "game"},
          {"relogin", false},
          {"crypt_info", {{"uid", player.uid}, {"secret", player.secret}, {"aid", "phone"}}},
          {"conf_hash", ""},
          {"preferences_version", 1},
          {"game_settings_info", {{"hash", ""}}},
          {"extra_fields", {"invite"}}}},
        {"C2S_heartbeat", nullptr},
        {"C2S_sign_in", Identity(&player == &regular_ ? "newcomer" : "regular")},
        {"C2S_join_preferences", {{"uid", player.uid}, {"date", ""}, {"preferences", HonestRecord()}}},
        {"C2S_info", {{"fields", {"invite", "invite_wakeup", "rank_commision", "gifts", "credits"}}}},
        {"C2S_set_personal",
         {{"nick", "Ann"},
          {"icon", "https://example.com"},
          {"sex", "f"},
          {"mobile", "1"},
          {"email", "ann@example.com"},
          {"firebase_token", "a"},
          {"birth", "1990-05"}}},
        {"C2S_preferences", HonestRecord()},
        {"C2S_get_preference", {{"uid", player.uid}}},
        {"C2S_get_counter", {{"name", "one"}, {"type", "daily"}}},
        {"C2S_add_counter", {{"name", "one"}, {"type", "daily"}, {"cnt", 1}}},
        {"C2S_update_credit", {{"change", 200}, {"conf_pos", OneRow("AppCommon", 1, "staticValue")}}},
        {"C2S_update_usd", {{"change", 1}}},
        {"C2S_update_spec_coin",
         {{"type", "PP"}, {"change", 0.01}, {"conf_pos", OneRow("GpCard", 0, "rewardRange")}}},
        {"C2S_video_watched", {{"scene", "Task"}, {"id", "one"}, {"proof", video}, {"amount", 0.1}}},
        {"C2S_offer_earned", {{"id", "one"}, {"credit", 1}, {"proof", offer}}},
        {"C2S_daily_check_in", nullptr},
        {"C2S_daily_sign_in", {{"extra", false}}},
        {"C2S_ranking_v2", {{"name", "max_score"}, {"personal_only", false}}},
        {"C2S_common_raffle_extra_info", nullptr},
        {"C2S_common_raffle_history", nullptr},
        {"C2S_common_raffle_pool_buy_ticket", {{"price_type", 0}, {"price", 800}}},
        {"C2S_common_raffle_pool_free_ticket", {{"ad", false}}},
        {"C2S_get_common_raffle_reward", nullptr},
        {"C2S_invited", {{"code", guest_.code}}},
        {"C2S_invite_wakeup", nullptr},
        {"C2S_invite_wakeup_collect", {{"credit", 1}}},
        {"C2S_friends_info", {{"uids", {guest_.uid}}}},
        {"C2S_paypaltrial_reduce_time", nullptr},
        {"C2S_gift_list", {{"country", "US"}}},
        {"C2S_gift_country", nullptr},
        {"C2S_redeem", with(order, {{"id", 1}})},
        {"C2S_redeem_cash", with(order, {{"amount", 1}, {"paypal_trial", false}})},
        {"C2S_redeem_spec_coin", with(order, {{"item_id", 1}, {"amount", 1}, {"redeem_type", "PP"}})},
        {"C2S_credit2USD", {{"credit", 10000}, {"USD", 1}}},
        {"C2S_redeem_history", nullptr},
        {"C2S_verify_token", {{"orderId", "one"}, {"productId", "vip"}, {"purchaseToken", "1.1"}}},
        {"C2S_consume_IAP_item", {{"productId", "iap_one"}, {"count", 1}}},
        {"C2S_adwords", {{"referrer", "one"}}},
        {"C2S_ad_event", {{"type", "one"}, {"event", "one"}, {"revenue", 0.1}}},
        {"C2S_user_event", {{"events", {{{"e", "one"}, {"times", 1}}}}}},
        {"C2S_user_status", {{"status", {{{"name", "one"}, {"value", "one"}}}}}},
        {"C2S_push",
         {{"type", "one"}, {"title", "one"}, {"content", "one"}, {"start", 0}, {"end", 0}, {"interval", 0}}},
        {"C2S_clear_push", {{"types", {"one"}}}},
        {"C2S_lucky_spin", nullptr},
        {"C2S_free_chest", nullptr},
        {"C2S_reward", nullptr},
        {"C2S_app_promo_task", nullptr},
        {"C2S_reward_control", nullptr},
        {"C2S_game_finish", nullptr},
    };
  }

  Json Envelop(const std::string& type, const Json& data) const {
    return {{"type", type},  {"op", "one"},  {"time", test_.game.clock.Now()},
            {"name", "one"}, {"tables", ""}, {"terms", "one"},
            {"data", data}};
  }

  // Friends, late orders and answers by the thousand.
  void AddInvented() {
    const std::string many = Json(std::vector<int>(3000)).dump();
    test_.database.Run(
        "INSERT INTO players (uid, secret, invite_code, reg_time, invited_by, installation) "
        "SELECT 'invented ' || key, '', 'invented ' || key, 0, players.id, 'phone' FROM players, "
        "json_each(?) "
        "WHERE uid = ?",
        many, regular_.uid);
    test_.database.Run(
        "INSERT INTO orders (player, time, day, kind, due, price, amount, currency, country, email) "
        "SELECT id, 1, 1, 'gift', 1, 1, 1, 'USD', 'US', '' FROM players WHERE uid GLOB 'invented *'");
    test_.database.Run(
        "INSERT INTO operations (player, op, type, day, answer, balances) "
        "SELECT players.id, 'invented ' || key, '', ?, 'null', '[]' FROM players, json_each(?) WHERE uid = ?",
        test_.game.clock.Day(), many, regular_.uid);
  }

  // A list with its first thing again and again, each by another name.
  static Json Longest(const Json& honest) {
    return Many(Most::listed, [&](Json& all, int i) {
      Json one = honest[0];
      Json& name = one.is_object() ? one.front() : one;
      if (name.is_string()) name = name.get<std::string>() + std::to_string(i);
      all.push_back(one);
    });
  }

  // One field in turn of those that lie in `part`.
  void SendFields(const TestPlayer& player, const std::string& who, const Json& honest, const char* part,
                  const Measuring& measure) {
    const auto send = [&](const std::string& how, const Json& message) {
      const std::string what = who + honest["type"].get<std::string>() + how;
      Undo([&, one = player]() mutable { Measure(one, what, message, measure); });
    };
    send("", honest);
    std::set<Json::json_pointer> fields;
    const Json flat = honest.flatten();
    for (const auto& [path, value] : flat.items())
      for (Json::json_pointer field(path); field.to_string().starts_with(part) && !field.empty();
           field = field.parent_pointer())
        fields.insert(field);
    for (const Json::json_pointer& field : fields) {
      Json message = honest;
      const auto put = [&](const char* how, Json value) {
        message[field] = std::move(value);
        send(field.to_string() + how, message);
      };
      put(" dots", std::string(Most::text, '.'));
      put(" counters", shapes_["counters"].first);
      if (honest[field].is_array()) put(" numbers", shapes_["numbers"].first);
      if (honest[field].is_array()) put(" longest", Longest(honest[field]));
      put(" crowd", shapes_["crowd"].first);
    }
  }

  // A part of the record, on its way through all that is done with it.
  void SendRecord(const TestPlayer& player, const std::string& what, const Json& record, const Json& other,
                  const Measuring& measure) {
    const auto bring = [&](const TestPlayer& from) {
      return Json{{"type", "C2S_join_preferences"},
                  {"data", {{"uid", from.uid}, {"date", ""}, {"preferences", other}}}};
    };
    Undo([&, one = player]() mutable {
      for (const Json& stored : {other, record})
        Measure(one, what + " stored", {{"type", "C2S_preferences"}, {"data", stored}}, measure);
      Measure(one, what + " brought", bring(player), measure);
      one.LogIn();
      if (&player == &regular_) Measure(one, what + " of a guest", bring(guest_), measure);
      one.LogIn();
      Measure(one, what + " joined",
              {{"type", "C2S_sign_in"}, {"data", Identity(&player == &regular_ ? "newcomer" : "regular")}},
              measure);
    });
  }

  void Measure(TestPlayer& player, const std::string& what, const Json& message, const Measuring& measure) {
    const std::string text = message.dump();
    test_.game.tops.clear();
    measure(what, [&] { player.SendText(text); });
  }
  void Undo(const std::function<void()>& work) {
    test_.database.Run("SAVEPOINT one");
    work();
    test_.database.Run("ROLLBACK TO one");
    test_.database.Run("RELEASE one");
  }

  TestGame& test_;
  TestPlayer newcomer_, regular_, guest_;
  Shapes shapes_ = MakeShapes();
};

}  // namespace velomir::server
