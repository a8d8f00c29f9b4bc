#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Purchases, CountOnceForWhoPaid) {
  TestGame test;
  TestPlayer player(test), thief(test);
  const int64_t now = test.game.clock.Now(), until = now + 30 * kDaySeconds;
  EXPECT_EQ(player.Verify("1", until)["status"], 0);
  EXPECT_EQ(player.Verify("1", until)["status"], 0) << "the store tells of it again";
  EXPECT_EQ(player.Verify("2", until, "iap_box")["status"], 0);

  EXPECT_NE(thief.Verify("1", until)["status"], 0) << "of another player";
  EXPECT_NE(thief.Verify("3", until, "vip", "guess")["status"], 0) << "forged";
  EXPECT_NE(thief.Verify("4", now - 60)["status"], 0) << "over";
  EXPECT_NE(thief.Verify("5", until, "castle")["status"], 0);
  EXPECT_EQ(thief.Basic()["IAP_items"].size(), 0u);

  Json items = player.Basic()["IAP_items"];
  ASSERT_EQ(items.size(), 2u);
  for (const Json& item : items) EXPECT_EQ(item["count"], 1);
  EXPECT_EQ(items[1]["expire_time"], until);

  const Json box = {{"productId", "iap_box"}, {"count", 1}};
  const std::vector<Json> answers = player.Send("C2S_consume_IAP_item", box);
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_EQ(answers[0]["data"]["basic"]["IAP_items"][0]["count"], 0) << "known before the answer";
  EXPECT_NE(player.Ask("C2S_consume_IAP_item", box)["err"], nullptr);
}

TEST(Purchases, WithoutAnOrderAreToldApartByTheirTokens) {
  TestGame test;
  TestPlayer ann(test), ben(test);
  const int64_t until = test.game.clock.Now() + kDaySeconds;
  EXPECT_EQ(ann.Verify("", until)["status"], 0);
  EXPECT_EQ(ben.Verify("", until + 1)["status"], 0);
  EXPECT_NE(ben.Verify("", until)["status"], 0) << "that is Ann's";
}

}  // namespace
}  // namespace velomir::server
