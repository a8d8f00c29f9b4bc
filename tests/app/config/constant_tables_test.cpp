#include "app/config/constant_tables.h"

#include <gtest/gtest.h>

#include "engine/base/json.h"

namespace velomir {
namespace {

TEST(ConstantTables, ReadValuesInAnyForm) {
  std::vector<QMGpCardConstVO> rows;
  ASSERT_TRUE(SerializeUtil::ToObject(R"([{"id":2,"staticValue":"5"},{"id":1,"staticValue":10.5},
                               {"id":4,"staticValue":60},{"id":3,"staticValue":"[0.5,2]"}])",
                                      rows));
  QMGpCardConstVO::InitVOStatic(rows);
  const auto& constants = QMGpCardConstVOStatic::Get();
  EXPECT_EQ(constants.maxReward, 10.5f);
  EXPECT_EQ(constants.dayLimitRewardCount, 5);
  EXPECT_EQ(constants.rewardRange, (std::vector{0.5f, 2.f}));
  EXPECT_EQ(constants.rewardCD, 60);

  rows.pop_back();
  EXPECT_THROW(QMGpCardConstVO::InitVOStatic(rows), std::out_of_range);
  EXPECT_EQ(QMGpCardConstVOStatic::Get().maxReward, 10.5f);
}

}  // namespace
}  // namespace velomir
