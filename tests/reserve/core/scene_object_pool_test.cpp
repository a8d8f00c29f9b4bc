/*
 * Checks pools of scene objects copied from a prototype. Released copies are hidden and kept for
 * the next Get, copies destroyed from outside are replaced, and ClearNotActive ends those that are
 * not in use.
 */
#include "reserve/core/scene_object_pool.h"

#include <gtest/gtest.h>

#include "engine/scene/world.h"

namespace velomir {
namespace {

TEST(GObjectPool, UsesCopiesAgain) {
  SceneObject& shelf = *SceneObject::Create("shelf");
  SceneObject& table = *SceneObject::Create("table");
  GObjectPool pool(SceneObject::Create("card", &table), &shelf);
  SceneObject *first = pool.Get(), *second = pool.Get();
  // New copies appear beside the prototype and move to the shelf on release.
  EXPECT_EQ(first->GetParent(), &table);
  pool.Release(first);
  // The table is not a copy from this pool, so the next Get must not hand it out.
  pool.Release(&table);
  EXPECT_EQ(first->GetParent(), &shelf);
  EXPECT_FALSE(first->IsActive());
  EXPECT_EQ(pool.Get(), first);

  first->DestroyNow();
  EXPECT_NE(pool.Get(), second);
  pool.Release(second);
  pool.ClearNotActive();
  World::Get().DestroyDoomed();
  EXPECT_EQ(shelf.GetChildCount(), 0);
  // The prototype and the copy that replaced the destroyed one remain.
  EXPECT_EQ(table.GetChildCount(), 2);
}

// Counts beginnings and ends over all copies, while the log belongs to one copy.
struct Chip : ReusbleUObject {
  static inline int made, ended;
  std::string log;
  void OnInit() override { ++made; }
  void OnDestroy() override { ++ended; }
  void OnGet() override { log += '+'; }
  void OnRelease() override { log += '-'; }
};

TEST(UObjectPool, KeepsTheLogicWithItsCopy) {
  // Static counts outlive a test and need a fresh start.
  Chip::made = Chip::ended = 0;
  UObjectPool<Chip> pool(SceneObject::Create("chip"));
  Chip *first = pool.Get(), *second = pool.Get();
  EXPECT_NE(first->gameObject, second->gameObject);
  pool.Release(first);
  // The repeated release is ignored, so the log below has one minus.
  pool.Release(first);
  EXPECT_EQ(pool.Get(), first);
  EXPECT_EQ(first->log, "+-+");
  first->gameObject->SetActive(false);
  Chip* third = pool.Get();
  EXPECT_NE(third, first) << "it is hidden, but in use";
  EXPECT_TRUE(pool.Contains(third));
  pool.Release(third);
  pool.Release(second);
  pool.ClearNotActive();
  // Third and second were released and are ended; first is still in use.
  EXPECT_EQ(Chip::ended, 2);
  first->gameObject->DestroyNow();
  pool.Get();
  // The next Get has dealt with the destroyed first, the third to end, and made a fourth copy.
  EXPECT_EQ(Chip::ended, 3);
  EXPECT_EQ(Chip::made, 4);
}

TEST(GObjectsPool, KeepsOnePoolAPath) {
  int loaded = 0;
  GObjectsPool pools([&](const std::string& path) {
    ++loaded;
    return SceneObject::Create(path);
  });
  SceneObject* coin = pools.Get("coin");
  pools.Get("gem");
  pools.Release(coin);
  EXPECT_EQ(pools.Get("coin"), coin);
  // One load for each path; the second "coin" came from its pool.
  EXPECT_EQ(loaded, 2);
}

}  // namespace
}  // namespace velomir
