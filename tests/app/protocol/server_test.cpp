#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "app/cashout/redeem_offer.h"
#include "app/protocol/activity.h"
#include "app/protocol/balance.h"
#include "app/protocol/device.h"
#include "app/protocol/info.h"
#include "app/protocol/invitation.h"
#include "app/protocol/login.h"
#include "app/protocol/profile.h"
#include "app/protocol/raffle.h"
#include "app/protocol/redeem.h"
#include "app/session/ads_const.h"
#include "app/session/outbox.h"
#include "places/places.h"
#include "server/files.h"
#include "server/game.h"
#include "server/joining.h"
#include "server/text.h"
#include "support/noon.h"

// The game's messages against the server, which reads and writes plain JSON: a field that either side
// misnames fails here.

namespace velomir {
namespace {

// Every key that the server sends has to be one that the class writes back.
void ExpectKnown(const Json& sent, const Json& known, const std::string& path) {
  if (sent.is_array() && known.is_array() && !sent.empty() && !known.empty())
    ExpectKnown(sent[0], known[0], path + "[]");
  if (!sent.is_object()) return;
  for (const auto& [key, value] : sent.items()) {
    EXPECT_TRUE(known.contains(key)) << path << "/" << key;
    if (known.contains(key)) ExpectKnown(value, known[key], path + "/" + key);
  }
}

class Caller {
 public:
  explicit Caller(server::Game& game) : game_(game) {}

  template<class Answer, class Question>
  Answer Ask(const Question& question) {
    Answer answer;
    for (const std::string& text : game_.Handle(session_, question.ToJson())) {
      Json json = Json::parse(text);
      if (json["type"] != Answer::wireName) continue;
      EXPECT_TRUE(answer.FromJson(text));
      EXPECT_EQ(answer.err, "") << Answer::wireName;
      if (answer.data) {
        Json known;
        WriteValue(known, TypeOf<std::decay_t<decltype(*answer.data)>>(), &*answer.data);
        ExpectKnown(json["data"], known, Answer::wireName);
      }
      return answer;
    }
    ADD_FAILURE() << "No " << Answer::wireName;
    return answer;
  }

  S2C_reg_login LogIn() {
    C2S_reg_login login;
    login.data.crypt_info.uid = uid_;
    login.data.crypt_info.secret = secret_;
    auto reply = Ask<S2C_reg_login>(login);
    if (!reply.data->secret.empty()) {
      uid_ = reply.data->uid;
      secret_ = reply.data->secret;
    }
    return reply;
  }

 private:
  server::Game& game_;
  server::Session session_;
  std::string uid_, secret_;
};

template<class Message>
Message With(decltype(Message::data) data) {
  Message message;
  message.data = std::move(data);
  return message;
}

template<class Message>
Message Order(decltype(Message::data) data, RedeemOffer offer, int64_t days) {
  Message message = With<Message>(std::move(data));
  offer.days = static_cast<int>(days);
  message.terms = DescribeTerms(offer);
  return message;
}

TEST(Server, KnowsHowTwoRecordsBecomeOne) {
  std::set<std::string_view> values, stated;
  for (const Field& field : Preferences::Fields()) values.insert(field.name);
  for (const auto& [name, joining] : server::PreferenceJoinings()) stated.insert(name);
  EXPECT_EQ(stated, values);
}

std::string Number(int i) {
  return std::to_string(10'000 + i);
}

// As a phone sends what it has kept for a month.
C2S_join_preferences Bring(const std::string& uid, const Preferences& record) {
  Json values;
  WriteValue(values, TypeOf<Preferences>(), &record);
  KeptPreferences kept{uid};
  for (const auto& [name, value] : values.items()) kept.preferences[name] = {value.dump()};
  return With<C2S_join_preferences>(kept);
}

// What a record can have most of, until it is longer than the server keeps any.
TEST(Server, TakesTheLongestRecords) {
  const std::function<void(Preferences&, int)> additions[] = {
      [](Preferences& record, int) {
        record.promises.push_back({.scene = QMAdConst::Task, .name = Outbox::MakeName(), .time = kNoon});
      },
      [](Preferences& record, int i) { record.daily_challenge["202" + Number(i)].playDate = "20260305"; },
      [](Preferences& record, int i) {
        record.claim_achievements["Watch_N_videos"][Number(i)] = {2, 500};
      },
  };
  server::Database database(":memory:");
  server::Tables tables(server::ReadJsonFile(InAssets("tables.json")));
  server::Game game(database, tables, server::ReadJsonFile(InAssets("operation.json")));
  for (const auto& add : additions) {
    Caller player(game);
    const std::string uid = player.LogIn().data->uid;
    Preferences record, longer;
    for (int i = 0; SerializeUtil::ToJson(longer).size() < server::Most::record;) {
      record = longer;
      for (const int next = i + 20; i < next; ++i) add(longer, i);
    }
    player.Ask<S2C_join_preferences>(Bring(uid, record));
    const Preferences stored = *player.Ask<S2C_get_preference>(C2S_get_preference()).data->preferences;
    EXPECT_EQ(stored.promises, record.promises);
    EXPECT_EQ(stored.daily_challenge, record.daily_challenge);
    EXPECT_EQ(stored.claim_achievements, record.claim_achievements);
  }
}

TEST(Server, SpeaksTheGamesMessages) {
  server::Database database(":memory:");
  server::Tables tables(server::ReadJsonFile(InAssets("tables.json")));
  server::Game game(database, tables, server::ReadJsonFile(InAssets("operation.json")));
  Caller ann(game), bob(game);
  std::string code = ann.LogIn().data->invite_code;
  EXPECT_EQ(bob.LogIn().data->daily_sign_in->credits.size(), 7u);

  // Bob has played for two months.
  bob.Ask<S2C_get_counter>(C2S_get_counter());
  database.Run("UPDATE players SET usd = 200000, pp = 2000000, login_days = 60, reg_time = 0");
  for (int day = 1; day <= 60; ++day)
    database.Run("INSERT INTO days (player, day, videos) SELECT id, ?, 10 FROM players", day);
  const server::TableRow& cashCard = tables.Rows("PpCard")[0];
  database.Run("INSERT INTO preferences SELECT id, 'max_score', ? FROM players",
               std::to_string(cashCard.Number("bestScore")));
  EXPECT_EQ(ParseJson(bob.LogIn().data->preferences.text).at("allActiveDays"), 60);
  game.signInKey = "key";
  const std::string uid = bob.LogIn().data->uid;
  for (const std::string id : {"a", "b"}) {
    auto video = With<C2S_video_watched>({"Task", id, server::Sign("key", "video:" + uid + ":" + id)});
    EXPECT_GT(bob.Ask<S2C_video_watched>(video).data->allVideo, 600);
  }

  EXPECT_EQ(bob.Ask<S2C_invited>(With<C2S_invited>({code})).data->invited, 1);
  int paid = static_cast<int>(tables.Rows("EverydayDiamondNew")[1].Whole("showCoverReward"));
  auto claim = With<C2S_update_credit>({paid, "round", {R"(["EverydayDiamondNew",1,"diamondRange"])"}});
  claim.op = "1";
  auto claimed = bob.Ask<S2C_update_credit>(claim);
  EXPECT_EQ(claimed.op, "1");
  EXPECT_EQ(claimed.data->credit, game.conf["invite"]["invited_credit"].get<int>() + paid);
  AnyJson card{R"(["GpCard",0,"rewardRange"])"};
  auto cash = static_cast<float>(tables.Rows("GpCard")[0].Range("rewardRange").first);
  auto coins = bob.Ask<S2C_update_spec_coin>(With<C2S_update_spec_coin>({"PP", cash, "", {}, card}));
  EXPECT_FLOAT_EQ(coins.data->spec_coin, 200 + cash);

  bob.Ask<S2C_heartbeat>(C2S_heartbeat());
  bob.Ask<S2C_daily_check_in>(C2S_daily_check_in());
  bob.Ask<S2C_daily_sign_in>(C2S_daily_sign_in());
  bob.Ask<S2C_ranking_v2>(With<C2S_ranking_v2>({"max_score", false}));
  bob.Ask<S2C_get_preference>(C2S_get_preference());
  bob.Ask<S2C_paypaltrial_reduce_time>(C2S_paypaltrial_reduce_time());

  bob.Ask<S2C_set_personal>(With<C2S_set_personal>({.birth = "1990-05"}));
  bob.Ask<S2C_common_raffle_pool_free_ticket>(C2S_common_raffle_pool_free_ticket());
  bob.Ask<S2C_common_raffle_extra_info>(C2S_common_raffle_extra_info());
  bob.Ask<S2C_common_raffle_history>(C2S_common_raffle_history());

  database.Run("UPDATE players SET credit = 10000000");
  bob.Ask<S2C_credit2USD>(With<C2S_credit2USD>({game.conf["redeem_cash"]["diamond_rate"].get<int>()}));
  bob.Ask<S2C_gift_country>(C2S_gift_country());
  const Gifts gift = bob.Ask<S2C_gift_list>(With<C2S_gift_list>({"US"})).data->gift_list[0].gifts[0];
  const auto days = static_cast<int64_t>(tables.Constant("orderDays"));
  bob.Ask<S2C_redeem>(Order<C2S_redeem>({gift.id, "bob@example.com"}, MakeOffer(gift, "Amazon"), days));
  const double dollars = tables.Rows("Redeem")[0].Number("amount");
  RedeemOffer offer{.purse = RedeemOffer::Purse::dollars,
                    .provider = "PayPal",
                    .currency = "USD",
                    .amount = dollars,
                    .activeDays = static_cast<int>(dollars * tables.Constant("diamondRedeemCondition"))};
  bob.Ask<S2C_redeem_cash>(Order<C2S_redeem_cash>({dollars, "bob@example.org"}, offer, days));
  offer.amount = cashCard.Number("reward");
  offer.activeDays = 0;
  bob.Ask<S2C_redeem_spec_coin>(Order<C2S_redeem_spec_coin>(
      {static_cast<float>(offer.amount), "bob@example.net", {}, "PP", "PP", "US", 1}, offer,
      cashCard.Whole("orderPendingTime")));
  EXPECT_EQ(bob.Ask<S2C_redeem_history>(C2S_redeem_history()).data->records.size(), 1u);
  auto receipt = "2000000000." + server::Sign("key", "purchase:1:vip:2000000000");
  EXPECT_EQ(bob.Ask<S2C_verify_token>(With<C2S_verify_token>({"1", "pg", "vip", receipt})).data->status, 0);

  auto everything =
      With<C2S_info>({{"basic", "personal", "credits", "gifts", "redeem_cashes", "paypal_trial"}});
  EXPECT_EQ(bob.Ask<S2C_info>(everything).data->gifts->size(), 1u);
  auto friends = With<C2S_info>({{"invite", "invite_wakeup", "rank_commision"}});
  EXPECT_EQ(ann.Ask<S2C_info>(friends).data->invite->count, 1);
}

}  // namespace
}  // namespace velomir
