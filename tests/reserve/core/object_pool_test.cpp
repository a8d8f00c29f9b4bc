/*
 * Checks pools that hand released objects out again, and a counter that reports when its last user
 * leaves.
 */
#include "reserve/core/object_pool.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(ObjectPool, UsesObjectsAgain) {
  // Taking adds 1 and releasing sets 10, so a new object shows 1 and a reused one 10 + 1 = 11.
  ObjectPool<int> pool([](int& value) { ++value; }, [](int& value) { value = 10; });
  auto first = pool.Get(), second = pool.Get();
  EXPECT_EQ(*first, 1);
  const int* place = first.get();
  pool.Release(std::move(first));
  // The handle was already given away, so the counts must not move again.
  pool.Release(std::move(first));
  EXPECT_EQ(pool.CountAll(), 2);
  EXPECT_EQ(pool.CountActive(), 1);
  first = pool.Get();
  EXPECT_EQ(first.get(), place);
  EXPECT_EQ(*first, 11);
}

TEST(RefCounter, TellsOnceThatNobodyIsLeft) {
  struct Counter : RefCounter {
    int told = 0;
    void OnNullRef() override { ++told; }
  } counter;
  counter.Retain();
  counter.Retain();
  counter.Release();
  EXPECT_EQ(counter.told, 0);
  counter.Release();
  // One release too many must not report a second time.
  counter.Release();
  EXPECT_EQ(counter.told, 1);
}

TEST(ListPool, GivesEmptyListsThatKeepTheirRoom) {
  auto list = ListPool<int>::Get();
  // A hundred elements force an allocation whose capacity has to survive the clearing.
  list->assign(100, 7);
  ListPool<int>::Release(std::move(list));
  list = ListPool<int>::Get();
  EXPECT_TRUE(list->empty());
  EXPECT_GE(list->capacity(), 100u);
}

}  // namespace
}  // namespace velomir
