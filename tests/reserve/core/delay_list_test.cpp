/*
 * Checks that queued additions and removals leave the list alone until ApplyDelayCommand carries
 * them out.
 */
#include "reserve/core/delay_list.h"

#include <gtest/gtest.h>

#include <memory>

namespace velomir {
namespace {

TEST(DelayList, ChangesWhenItIsToldTo) {
  DelayList<std::shared_ptr<DelayItem>> list;
  const auto first = std::make_shared<DelayItem>(), second = std::make_shared<DelayItem>();
  list.DelayAdd(first);
  list.DelayAdd(second);
  EXPECT_TRUE(list.empty());
  list.ApplyDelayCommand();
  list.DelayRemove(first);
  EXPECT_EQ(list.size(), 2);
  list.ApplyDelayCommand();
  EXPECT_EQ(list.front(), second);
  // Despite its name this one takes effect at once, with no ApplyDelayCommand.
  list.DelayRemoveAt(0);
  EXPECT_TRUE(list.empty());
}

}  // namespace
}  // namespace velomir
