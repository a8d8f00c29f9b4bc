#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Ranking, ComesByItselfAndStartsAnewEachWeek) {
  TestGame test;
  TestPlayer ann(test), bob(test), newcomer(test);
  ann.Send("C2S_preferences", {{"max_score", 500}});
  std::vector<Json> answers = bob.Send("C2S_preferences", {{"max_score", 900.0}});
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(answers[0]["type"], "S2C_ranking_v2");
  Json season = answers[0]["data"]["cur_season"];
  EXPECT_EQ(season["personal_ranking"]["num"], 1);
  EXPECT_EQ(season["ranking"][1]["name"], ann.code);
  EXPECT_EQ(season["ranking"][1]["score"], 500);
  EXPECT_EQ(newcomer.Ask("C2S_ranking_v2")["data"]["cur_season"]["personal_ranking"]["name"], newcomer.code);

  test.PassDays(7);
  ann.Send("C2S_preferences", {{"max_score", 700}});
  Json data = ann.Ask("C2S_ranking_v2", {{"name", "max_score"}})["data"];
  EXPECT_EQ(data["cur_season"]["ranking"].size(), 1u);
  EXPECT_EQ(data["cur_season"]["personal_ranking"]["change_num"], 1) << "up from the second place";
  EXPECT_EQ(data["pre_season"]["ranking"].size(), 2u);
  EXPECT_GT(data["next_season_time"], test.game.clock.Now());
}

}  // namespace
}  // namespace velomir::server
