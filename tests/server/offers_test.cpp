#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Offers, PayWhatThePartnerProvesOnce) {
  TestGame test;
  TestPlayer player(test), other(test);
  const auto earn = [](TestPlayer& who, int credit, const std::string& proven) {
    return who.Ask("C2S_offer_earned",
                   {{"id", "7"}, {"credit", credit}, {"proof", Sign("key", proven)}})["err"];
  };
  const std::string text = "offer:" + player.uid + ":7:500";
  EXPECT_NE(earn(player, 900, text), nullptr) << "another amount";
  EXPECT_NE(earn(other, 500, text), nullptr) << "another player";
  const Json answers =
      player.Send("C2S_offer_earned", {{"id", "7"}, {"credit", 500}, {"proof", Sign("key", text)}});
  EXPECT_EQ(answers.back()["data"]["msg"]["def"], "An offer has paid 500.") << answers;
  EXPECT_NE(earn(player, 500, text), nullptr) << "again";
  EXPECT_EQ(player.Credit(), 500);
  EXPECT_EQ(other.Credit(), 0);
  test.game.signInKey.clear();
  EXPECT_NE(
      player.Ask("C2S_offer_earned",
                 {{"id", "8"}, {"credit", 9}, {"proof", Sign("", "offer:" + player.uid + ":8:9")}})["err"],
      nullptr);
}

}  // namespace
}  // namespace velomir::server
