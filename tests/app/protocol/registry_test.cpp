#include "app/protocol/registry.h"

#include <gmock/gmock.h>

#include <set>

#include "app/protocol/balance.h"
#include "app/protocol/info.h"
#include "app/protocol/login.h"
#include "app/protocol/profile.h"
#include "app/protocol/raffle.h"

namespace velomir {
namespace {

using testing::HasSubstr;

TEST(Registry, KnowsEveryMessageOnceByItsOwnName) {
  std::set<std::string> names;
  const auto read = [&](const auto& types) {
    for (const auto& type : types) {
      EXPECT_EQ(type.make()->type, type.name);
      EXPECT_TRUE(names.insert(type.name).second) << type.name << " is listed twice";
    }
  };
  read(MessagesToServer());
  read(MessagesFromServer());
}

TEST(Message, IsWrittenAsTheServerExpects) {
  EXPECT_EQ(C2S_heartbeat().ToJson(), R"({"data":null,"type":"C2S_heartbeat"})");
  EXPECT_EQ(C2S_common_raffle_history().ToJson(), R"({"data":{},"type":"C2S_common_raffle_history"})");

  C2S_update_credit credit;
  credit.op = "k3";
  credit.data = {.change = -20, .from = "PpCard_3_reward", .conf_pos = {R"(["PpCard",3,"reward"])"}};
  EXPECT_EQ(credit.ToJson(),
            R"({"data":{"change":-20,"conf_pos":["PpCard",3,"reward"],"from":"PpCard_3_reward"},"op":"k3",)"
            R"("type":"C2S_update_credit"})");

  // A profile field that isn't set must not erase the stored one.
  C2S_set_personal personal;
  personal.data.firebase_token = "t";
  EXPECT_THAT(personal.ToJson(), HasSubstr(R"("firebase_token":"t","icon":null,"mobile":null,"nick":null)"));

  C2S_preferences preferences;
  preferences.data["magicCount"] = {"3"};
  EXPECT_THAT(preferences.ToJson(), HasSubstr(R"("data":{"magicCount":3})"));
}

TEST(Message, TellsMissingKeysFromZeros) {
  S2C_info info;
  ASSERT_TRUE(info.FromJson(R"({"type":"S2C_info","err":null,"data":{"basic":{"credit":0},"gifts":[]}})"));
  ASSERT_TRUE(info.data && info.data->basic);
  EXPECT_TRUE(info.HasData("basic/credit"));
  EXPECT_FALSE(info.HasData("basic/USD"));
  EXPECT_FALSE(info.HasData("basic/credit/deeper"));
  EXPECT_TRUE(info.data->gifts);
  EXPECT_FALSE(info.data->personal);

  S2C_info refused;
  ASSERT_TRUE(refused.FromJson(R"({"type":"S2C_info","err":"Please wait.","data":null})"));
  EXPECT_EQ(refused.err, "Please wait.");
  EXPECT_FALSE(refused.data);
  EXPECT_FALSE(refused.FromJson("[]"));
}

TEST(Login, AnswerCarriesNestedRecords) {
  S2C_reg_login login;
  ASSERT_TRUE(login.FromJson(R"({"type":"S2C_reg_login","data":{"uid":"u","now":1700000000,
      "basic":{"credit":120,"SPEC_COIN":{"PP":1.5},"IAP_items":[{"id":"vip","expire_time":9}]},
      "preferences":{"magicCount":2,"life":{"Watch_N_videos":4},"_coin":"12345678901234567890",
        "daily_challenge":{"20210402":{"challengeId":3,"param":900,"coefficientId":2}},
        "claim_dailytasks":{"Watch_N_videos":{"3":{"rewardType":2,"reward":50}}}},
      "conf":{"ads":{"x":[1]},"shop":[{"price":300,"tickets":1}]},"extra_fields":{"invite":{"count":2}}}})"));
  const S2C_reg_login_data& data = *login.data;
  EXPECT_EQ(data.basic->IAP_items.at(0).id, "vip");
  EXPECT_EQ(data.basic->SPEC_COIN->PP, 1.5f);
  std::set<std::string> unreadable;
  const Preferences preferences = ReadPreferences(data.preferences, unreadable);
  EXPECT_TRUE(unreadable.empty());
  EXPECT_EQ(preferences.level, 1);
  EXPECT_EQ(preferences._coin, "12345678901234567890");
  EXPECT_EQ(preferences.daily_challenge.at("20210402").GetTarget(), 1800);
  EXPECT_EQ(preferences.claim_dailytasks.at("Watch_N_videos").at("3").reward, 50);
  EXPECT_EQ(data.conf->ads.text, R"({"x":[1]})");
  EXPECT_EQ(data.extra_fields->invite->count, 2);

  Preferences copy;
  ASSERT_TRUE(SerializeUtil::ToObject(SerializeUtil::ToJson(preferences), copy));
  EXPECT_EQ(SerializeUtil::ToJson(copy), SerializeUtil::ToJson(preferences));
}

}  // namespace
}  // namespace velomir
