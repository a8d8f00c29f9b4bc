#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Purchases, CountEachReceiptOnce) {
  TestGame test;
  TestPlayer player(test), thief(test);
  auto verify = [](TestPlayer& buyer, const char* order, const char* product) {
    Json receipt = {{"orderId", order}, {"productId", product}, {"purchaseToken", "token"}};
    return buyer.Ask("C2S_verify_token", receipt)["data"]["status"];
  };
  EXPECT_EQ(verify(player, "1", "vip"), 0);
  EXPECT_EQ(verify(player, "1", "vip"), 0) << "the store hands it over again";
  EXPECT_EQ(verify(player, "2", "iap_box"), 0);
  for (auto [order, product] : {std::pair("1", "vip"), std::pair("", "vip"), std::pair("3", "castle")})
    EXPECT_NE(verify(thief, order, product), 0);

  Json items = player.Basic()["IAP_items"];
  ASSERT_EQ(items.size(), 2u);
  EXPECT_EQ(items[1]["count"], 1);
  EXPECT_NEAR(items[1]["expire_time"].get<double>(), test.game.clock.Now() + 30 * daySeconds, 5);
  EXPECT_EQ(thief.Basic()["IAP_items"].size(), 0u);

  Json box = {{"productId", "iap_box"}, {"count", 1}};
  EXPECT_EQ(player.Ask("C2S_consume_IAP_item", box)["data"]["status"], 0);
  EXPECT_NE(player.Ask("C2S_consume_IAP_item", box)["err"], nullptr);
}

}  // namespace
}  // namespace velomir::server
