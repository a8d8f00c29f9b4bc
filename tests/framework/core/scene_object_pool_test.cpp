#include "framework/core/scene_object_pool.h"

#include <gtest/gtest.h>

#include "engine/scene/world.h"

namespace velomir {
namespace {

TEST(GObjectPool, UsesCopiesAgain) {
  SceneObject& shelf = *SceneObject::Create("shelf");
  SceneObject& table = *SceneObject::Create("table");
  GObjectPool pool(SceneObject::Create("card", &table), &shelf);
  SceneObject *first = pool.Get(), *second = pool.Get();
  EXPECT_EQ(first->GetParent(), &table);
  pool.Release(first);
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
  EXPECT_EQ(table.GetChildCount(), 2);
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
  EXPECT_EQ(loaded, 2);
}

}  // namespace
}  // namespace velomir
