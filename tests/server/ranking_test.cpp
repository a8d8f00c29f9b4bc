#include <gtest/gtest.h>

#include "test_game.h"

namespace velomir::server {
namespace {

TEST(Ranking, ComesByItselfAndStartsAnewEachWeek) {
  TestGame test;
  TestPlayer ann(test), bob(test), newcomer(test);
  for (TestPlayer* player : {&ann, &bob}) player->WatchVideos(1);
  ann.Score(500);
  std::vector<Json> answers = bob.Score(900.0);
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(answers[0]["type"], "S2C_ranking_v2");
  Json season = answers[0]["data"]["cur_season"];
  EXPECT_EQ(season["personal_ranking"]["num"], 1);
  EXPECT_EQ(season["ranking"][1]["score"], 500);

  test.PassDays(7);
  ann.Score(700);
  Json data = ann.Ask("C2S_ranking_v2", {{"name", "max_score"}})["data"];
  EXPECT_EQ(data["cur_season"]["ranking"].size(), 1u);
  EXPECT_EQ(data["cur_season"]["personal_ranking"]["change_num"], 1) << "up from the second place";
  EXPECT_EQ(data["pre_season"]["ranking"].size(), 2u);
}

// In the night before it, in America and in Asia.
TEST(Ranking, BeginsItsWeeksOnMonday) {
  Json operation = TestGame::Operation("US");
  for (const int hour : {0, 10, 18}) {
    operation["conf"]["day_begins"] = hour;
    TestGame test(operation);
    TestPlayer ann(test);
    for (int day = 0; day < 7; ++day, test.PassDays(1)) {
      const std::time_t next = ann.Ask("C2S_ranking_v2")["data"]["next_season_time"];
      EXPECT_GT(next, test.game.clock.Now());
      EXPECT_LE(next, test.game.clock.Now() + 7 * kDaySeconds);
      const std::time_t there = next + (hour < 12 ? -hour : 24 - hour) * 3600;
      EXPECT_EQ(std::gmtime(&there)->tm_wday, 1) << hour;
    }
  }
}

TEST(Ranking, TakesOnlyScoresThatARoundCanGive) {
  TestGame test;
  TestPlayer ann(test), subscriber(test);
  const auto best = [](TestPlayer& player) {
    return player.Ask("C2S_ranking_v2")["data"]["cur_season"]["personal_ranking"].value("score", 0);
  };
  ann.Ask("C2S_sign_in",
          {{"type", "google"}, {"join", true}, {"id", "ann"}, {"token", Sign("key", "google:ann")}});
  ann.Send("C2S_preferences", {{"max_score", 4400}});
  EXPECT_EQ(best(ann), 0);
  ann.Play(36);
  ann.LogIn();
  EXPECT_EQ(best(ann), 4400) << "it counts once she has played for long enough";

  ann.Score(12000);
  EXPECT_EQ(best(ann), 4400);
  ann.WatchVideos(1);
  ann.Score(12000);
  EXPECT_EQ(best(ann), 12000) << "with the rocket";
  subscriber.Verify("order", test.game.clock.Now() + kDaySeconds);
  subscriber.Score(7000);
  EXPECT_EQ(best(subscriber), 7000);
}

TEST(Ranking, KeepsWhoeverBecomesKnown) {
  TestGame test;
  TestPlayer ann(test), ben(test);
  for (TestPlayer* player : {&ann, &ben}) player->Score(700);
  ann.Ask("C2S_sign_in",
          {{"type", "google"}, {"join", true}, {"id", "ann"}, {"token", Sign("key", "google:ann")}});
  ben.Verify("order", test.game.clock.Now() + kDaySeconds);
  EXPECT_EQ(ann.Ask("C2S_ranking_v2")["data"]["cur_season"]["ranking"].size(), 2u);
}

TEST(Ranking, IsOfThoseWhoAreKnownToPlay) {
  TestGame test;
  TestPlayer ann(test), newcomer(test);
  ann.WatchVideos(1);
  ann.Score(700);
  for (int i = 0; i < 50; ++i) {
    TestPlayer guest(test);
    guest.Score(1000000);
    guest.Play(600);
    guest.Score(4990);
  }
  const auto names = [](const Json& season) {
    std::vector<Json> names;
    for (const Json& one : season["ranking"]) names.push_back(one["name"]);
    return names;
  };
  const auto look = [](TestPlayer& player) { return player.Ask("C2S_ranking_v2")["data"]["cur_season"]; };
  newcomer.Send("C2S_set_personal", {{"nick", "New"}});
  const Json hers = newcomer.Score(900).back()["data"]["cur_season"];
  EXPECT_EQ(hers["personal_ranking"]["num"], 1);
  EXPECT_EQ(hers["ranking"][0], hers["personal_ranking"]) << "she sees how good her first round was";
  EXPECT_EQ(hers["ranking"][1]["num"], 2);
  EXPECT_EQ(hers["personal_ranking"]["unseen"], true) << "and that nobody else does";
  EXPECT_EQ(names(look(ann)).size(), 1u);
  newcomer.WatchVideos(1);
  EXPECT_EQ(names(look(ann)), names(hers)) << "and so do the others from now on";
  EXPECT_EQ(look(ann)["personal_ranking"]["num"], 2);
}

// Places are found by levels of points; here by counting everybody.
TEST(Ranking, GivesEachPlayerTheirPlace) {
  TestGame test;
  std::mt19937 random(1);
  std::vector<TestPlayer> players;
  for (int i = 0; i < 80; ++i) {
    players.emplace_back(test);
    players.back().WatchVideos(1);
    for (int round = 0; round < 3; ++round)
      players.back().Score(1 + (random() % 9 ? random() % 100 : 4000 + random() % 100));
  }
  const Json all = test.database.Rows("SELECT player, score FROM scores ORDER BY score DESC, time, player");
  const auto ask = [](TestPlayer& player) { return player.Ask("C2S_ranking_v2")["data"]["cur_season"]; };
  for (size_t place = 0; place < all.size(); ++place) {
    Json season = ask(players[all[place]["player"].get<size_t>() - 1]);
    ASSERT_EQ(season["personal_ranking"]["num"], place + 1);
    ASSERT_EQ(season["ranking"].size(), 50u);
    if (place < 50) {
      ASSERT_EQ(season["ranking"][place], season["personal_ranking"]);
    }
  }
}

}  // namespace
}  // namespace velomir::server
