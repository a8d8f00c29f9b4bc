/*
 * Checks how addresses are ranked by their recorded weights, how old entries drop out, and how the
 * history is stored and loaded.
 */
#include "framework/net/connection_scores.h"

#include <gmock/gmock.h>

#include "framework/core/prefs_util.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

using testing::ElementsAre;

TEST(ConnectionScores, OrderTheAddresses) {
  struct Case {
    std::vector<int> weights;  // of A, B and C
    std::vector<std::string> order;
  };
  // Higher weights come first, but equal ones need not keep the given order: with 5, 5, 9 B ends
  // up before A.
  for (const Case& c : {Case{{-3, 5, 5}, {"B", "C", "A"}}, Case{{5, 5, 9}, {"C", "B", "A"}}}) {
    ConnectionScores scores;
    for (int i = 0; i < 3; ++i) scores.AddData(std::string(1, static_cast<char>('A' + i)), c.weights[i]);
    EXPECT_EQ(scores.Order({"A", "B", "C"}), c.order);
  }
}

TEST(ConnectionScores, KeepAPositionWhileOldOnesAreDropped) {
  ConnectionScores scores;
  scores.AddData("A", 100);
  const int position = scores.AddData("A", 0);
  for (int i = 0; i < 9; ++i) scores.AddData("A", 0);
  // Eleven entries were added and ten are kept, so the 100 is gone and the second entry counts 7.
  // One more addition drops that entry too, and setting its old position then changes nothing.
  scores.SetWeight(position, "A", 7);
  EXPECT_EQ(scores.GetWeight("A"), 7);
  scores.AddData("A", 0);
  scores.SetWeight(position, "A", 50);
  EXPECT_EQ(scores.GetWeight("A"), 0);
}

TEST(ConnectionScores, SurviveARestartAndADamagedStore) {
  ConnectionScores scores, next, damaged;
  scores.AddData("A", 0);
  // Position -1 appends an entry, giving 0 and 5.
  scores.SetWeight(-1, "A", 5);
  EXPECT_EQ(PrefsUtil::ReadString(ConnectionScores::PrefsKey), R"({"A":{"idx":0,"sort":[0,5],"url":"A"}})");
  next.Load();
  EXPECT_EQ(next.GetWeight("A"), 5);
  ExpectError("加载连接数据出错:");
  PrefsUtil::WriteString(ConnectionScores::PrefsKey, "{\"A\":");
  damaged.Load();
  EXPECT_EQ(damaged.GetWeight("A"), 0);
}

}  // namespace
}  // namespace velomir
