#include "server/budget.h"

#include <gtest/gtest.h>

namespace velomir::server {
namespace {

using namespace std::chrono_literals;

TEST(Budget, LetsEachTakeTheirShareOfTheTime) {
  Budget budget(0.1);
  const Budget::Clock::time_point start{1h};
  EXPECT_EQ(budget.GetAhead("Ann", start), 0s);
  budget.Spend("Ann", 100ms, start);
  budget.Spend("Ann", 100ms, start + 500ms);
  EXPECT_EQ(budget.GetAhead("Ann", start + 500ms), 1500ms);
  EXPECT_EQ(budget.GetAhead("Ben", start), 0s);
  EXPECT_EQ(budget.GetAhead("Ann", start + 10s), 0s);

  budget.Spend("Ann", 1h, start + 10s);
  EXPECT_EQ(budget.GetAhead("Ann", start + 30s), 0s) << "nobody is shut out";
  for (int i = 0; i < 5000; ++i) budget.Spend(std::to_string(i), 1ms, start + 10s);
  EXPECT_GT(budget.GetAhead("Ann", start + 10s), 0s) << "whatever a crowd does";
}

}  // namespace
}  // namespace velomir::server
