#include "reserve/ui/loading_sce.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"

namespace velomir {
namespace {

TEST(LoadingSce, CountsAndLoadsTheNextScene) {
  auto& loading = SceneObject::Create("loading")->Add<LoadingSce>();
  std::string text, scenes;
  loading.loadText = {&loading, [&](const std::string& says) { text = says; }};
  loading.loadScene = {&loading, [&](const std::string& scene) { scenes += scene; }};
  const auto pass = [](int frames) {
    for (int i = 0; i < frames; ++i) Engine::Get().Step(0.11f);
  };
  pass(3);
  EXPECT_EQ(text.substr(0, 10), "Loading...");
  EXPECT_EQ(scenes, "");
  pass(50);
  EXPECT_EQ(text, "Loading...100");
  EXPECT_EQ(scenes, LoadingSce::kNextScene);
}

}  // namespace
}  // namespace velomir
