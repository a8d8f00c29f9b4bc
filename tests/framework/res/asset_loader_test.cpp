#include "framework/res/asset_loader.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/scene/renderers.h"
#include "framework/res/load_pipeline_mgr.h"
#include "framework/res/res_mgr.h"
#include "framework/res/scene_switch_mgr.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

constexpr const char* kText = "settings";
constexpr const char* kSprite = "Sprite/Maps/2";

struct AssetLoaderTest : testing::Test {
  ResMgr& res = *ResMgr::Instance();
  AssetLoader loader, other;

  static void Frames(int count) {
    for (int i = 0; i < count; ++i) Engine::Get().Step(0.05f);
  }
};

TEST_F(AssetLoaderTest, LoadsEveryType) {
  EXPECT_EQ(loader.SyncLoadSprite(kSprite).size, Vec2(100, 148));
  EXPECT_EQ(loader.SyncLoadAudioClip("Audio/RewardAudio")->GetName(), "RewardAudio");
  EXPECT_NE(loader.SyncLoadTextAsset(kText)->find("cipherKey"), std::string::npos);
  EXPECT_GT(loader.SyncLoad<Ref<Font>>("DynamicFont/Lato-Bold")->GetLineHeight(), 1);

  Prefab::Register("Effect/spark", [](SceneObject& object) { object.Add<BoxCollider>(); });
  SceneObject* parent = SceneObject::Create("parent");
  EXPECT_TRUE(loader.SyncLoadGameObject("Effect/spark", parent)->Get<BoxCollider>());
  EXPECT_EQ(parent->GetChild(0)->name, "spark");
  EXPECT_EQ(loader.SyncLoadGameObject(kSprite)->Get<SpriteRenderer>()->GetPicture().name, kSprite);
}

TEST_F(AssetLoaderTest, WhatIsMissingIsNoneOrHasAStandIn) {
  ExpectError("[ResourcesLoader]Load Asset Is Null:Data/none");
  EXPECT_FALSE(loader.SyncLoadTextAsset("Data/none"));
  ExpectError("there is no picture Sprite/none");
  EXPECT_TRUE(loader.SyncLoadSprite("Sprite/none"));
}

TEST_F(AssetLoaderTest, ALoaderClearsWhatItBroughtAndNothingElse) {
  const TextAsset kept = loader.GetCache<TextAsset>(kText);
  EXPECT_EQ(other.GetCache<TextAsset>(kText), kept);
  EXPECT_EQ(other.SyncLoadTextAsset(kText), kept);
  other.GetCache<Picture>(kSprite);
  other.ClearCache();
  EXPECT_EQ(res.assetsCacheDict.size(), 1);
  EXPECT_EQ(other.SyncLoadTextAsset(kText), kept);
  loader.ClearCache();
  EXPECT_NE(other.SyncLoadTextAsset(kText), kept);
}

TEST_F(AssetLoaderTest, ADynamicLoaderKeepsUntilTheSceneChanges) {
  DynamicAssetLoader dynamic;
  const TextAsset kept = dynamic.SyncLoadTextAsset(kText);
  EXPECT_EQ(DynamicAssetLoader().SyncLoadTextAsset(kText), kept);
  bool isThere = false;
  SceneSwitchMgr::Instance()->SwitchScene({&loader, [&] { isThere = true; }}, {});
  Frames(1);
  EXPECT_EQ(dynamic.SyncLoadTextAsset(kText), kept);
  Frames(3);
  EXPECT_TRUE(isThere);
  EXPECT_NE(dynamic.SyncLoadTextAsset(kText), kept);
}

TEST_F(AssetLoaderTest, APreloadTakesSomeFramesAndTellsHowFarItIs) {
  LoadPipelineMgr& pipeline = *LoadPipelineMgr::Instance();
  std::vector<AssetId> assets;
  for (int i = 1; i <= 6; ++i) {
    assets.push_back({"Sprite/Cardback/img_card_back" + std::to_string(i), UAssetType::Sprite});
  }
  int loaded = 0, completed = 0;
  const auto preload = [&](int id) {
    pipeline.PreLoad(id, loader, assets, {&loader, [&](int count, int) { loaded = count; }},
                     {&loader, [&] { ++completed; }});
  };
  preload(1);
  ExpectError("PreLoading Now");
  preload(2);
  Frames(1);
  EXPECT_EQ(loaded, 5);
  Frames(1);
  EXPECT_EQ(loaded, 6);
  EXPECT_EQ(completed, 1);
  ExpectError("Repeat PreLoad 1");
  preload(1);
  pipeline.UnloadPreLoad(1);
  EXPECT_TRUE(res.assetsCacheDict.empty());
  preload(1);
  Frames(2);
  EXPECT_EQ(completed, 2);
}

}  // namespace
}  // namespace velomir
