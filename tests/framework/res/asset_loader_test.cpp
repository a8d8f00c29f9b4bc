/*
 * Loads texts, pictures, sounds, fonts and prefabs through loaders that share one cache, and
 * checks who may empty it and when callbacks come. An entry belongs to the loader that brought it
 * in; others get the same object without owning it. Dynamic loaders hold theirs until the scene
 * changes, and preloading fills the cache a few assets per frame. The engine is stepped through
 * Frames(), so a later answer needs a number of these steps.
 */
#include "framework/res/asset_loader.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/frame/engine.h"
#include "engine/scene/renderers.h"
#include "engine/scene/world.h"
#include "framework/res/graphics_mgr.h"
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
  ExpectError("[ResourcesLoader]Load Asset Is Null:Sprite/none");
  // Unlike a missing text, a missing picture is replaced by another that tests as true.
  EXPECT_TRUE(loader.SyncLoadSprite("Sprite/none"));
}

TEST_F(AssetLoaderTest, ALoaderClearsWhatItBroughtAndNothingElse) {
  const TextAsset kept = loader.GetCache<TextAsset>(kText);
  // Already cached by loader, so other receives it without becoming its owner. That is why
  // other.ClearCache() removes the picture and leaves this text, one entry.
  EXPECT_EQ(other.GetCache<TextAsset>(kText), kept);
  EXPECT_EQ(other.SyncLoadTextAsset(kText), kept);
  other.GetCache<Picture>(kSprite);
  other.ClearCache();
  EXPECT_EQ(res.assetsCacheDict.size(), 1);
  EXPECT_EQ(other.SyncLoadTextAsset(kText), kept);
  loader.ClearCache();
  // The content is the same, but it has been read again: the comparison is of objects, not of
  // characters.
  EXPECT_NE(other.SyncLoadTextAsset(kText), kept);
  ExpectError("[ResMgr]Del Cache Asset Is Null:settings");
  res.DelCache({kText, UAssetType::TextAsset});
}

TEST_F(AssetLoaderTest, ADynamicLoaderKeepsUntilTheSceneChanges) {
  DynamicAssetLoader dynamic;
  const TextAsset kept = dynamic.SyncLoadTextAsset(kText);
  // A temporary loader, gone after this line, which neither reads the text again nor takes it away
  // at its end.
  EXPECT_EQ(DynamicAssetLoader().SyncLoadTextAsset(kText), kept);
  bool isThere = false;
  SceneSwitchMgr::Instance()->SwitchScene({&loader, [&] { isThere = true; }}, {});
  Frames(1);
  // The switch needs several frames, and what was cached survives the first of them.
  EXPECT_EQ(dynamic.SyncLoadTextAsset(kText), kept);
  Frames(3);
  EXPECT_TRUE(isThere);
  EXPECT_NE(dynamic.SyncLoadTextAsset(kText), kept);
}

TEST_F(AssetLoaderTest, PermanentFontsAreKept) {
  const std::string font = "DynamicFont/Lato-Bold";
  res.permanentAssets = {{font, UAssetType::Font}, {kText, UAssetType::TextAsset}};
  res.InitPermanentAssets();
  Frames(4);
  EXPECT_EQ(GraphicsMgr::Instance()->GetFont(font), loader.SyncLoad<Ref<Font>>(font));
  ExpectError("[GraphicsMgr]No permanent font settings");
  // Being permanent isn't enough: kText is on the list, too, but is no font.
  EXPECT_FALSE(GraphicsMgr::Instance()->GetFont(kText));
}

TEST_F(AssetLoaderTest, CallsBackOnceInALaterFrameOrAtOnceWithWhatIsCached) {
  Prefab::Register("Effect/spark", [](SceneObject& object) { object.Add<BoxCollider>(); });
  // Order among the callbacks doesn't matter here; a multiset compares without it and still shows
  // a callback that came twice.
  std::multiset<std::string> heard;
  struct Owner : Tracked {};
  auto owner = std::make_unique<Owner>();
  const auto load = [&] {
    Owner* o = owner.get();
    loader.LoadSprite(kSprite, {o, [&](const Picture& picture) { heard.insert(picture.name); }});
    loader.LoadAudioClip("Audio/big",
                         {o, [&](const Ref<AudioClip>& clip) { heard.insert(clip->GetName()); }});
    loader.LoadTextAsset(kText, {o, [&](const TextAsset& text) { heard.insert(text ? "text" : "none"); }});
    loader.LoadFont("DynamicFont/Lato-Bold", {o, [&](const Ref<Font>&) { heard.insert("font"); }});
    loader.LoadPrefab("Effect/spark", {o, [&](const Prefab&) { heard.insert("prefab"); }});
    loader.LoadGameObject("Effect/spark", {o, [&](SceneObject* made) { heard.insert(made->name); }});
  };
  const std::multiset<std::string> all = {kSprite, "big", "text", "font", "prefab", "spark"};
  load();
  EXPECT_TRUE(heard.empty());
  Frames(3);
  EXPECT_EQ(heard, all);

  for (const AssetId& id :
       {AssetId{kSprite, UAssetType::Sprite}, AssetId{"Audio/big", UAssetType::AudioClip},
        AssetId{kText, UAssetType::TextAsset}, AssetId{"Effect/spark", UAssetType::Prefab},
        AssetId{"DynamicFont/Lato-Bold", UAssetType::Font}}) {
    other.GetCacheAsset(id);
  }
  heard.clear();
  load();
  // No frame has passed since load(): with everything cached, the callbacks ran inside it.
  EXPECT_EQ(heard, all);

  other.ClearCache();
  heard.clear();
  // Taken after the earlier loads have made their objects. The owner dies with requests under way,
  // so neither a callback nor a new root object may follow.
  const std::size_t objects = World::Get().GetRoots().size();
  load();
  owner.reset();
  Frames(3);
  EXPECT_TRUE(heard.empty());
  EXPECT_EQ(World::Get().GetRoots().size(), objects) << "an object that nobody waits for";
}

struct PreloadTest : AssetLoaderTest {
  LoadPipelineMgr& pipeline = *LoadPipelineMgr::Instance();
  std::vector<AssetId> assets;
  std::vector<int> progress;
  int completed = 0;

  PreloadTest() {
    for (const char* card :
         {"a", "two", "three", "four", "five", "six", "seven", "eight", "nine", "ten", "j", "q"}) {
      assets.push_back({std::string("Atlas/Cards1/img_clubs_") + card + "1", UAssetType::Sprite});
    }
  }
  void Start(
      int id, std::function<void(int)> onProgress = [](int) {}) {
    // Notes the count before calling the test's function, so a preload ended from inside it has
    // that count on record.
    pipeline.PreLoad(id, loader, assets,
                     {&loader, [=, this](int count, int) { progress.push_back(count), onProgress(count); }},
                     {&loader, [this] { ++completed; }});
  }
};

TEST_F(PreloadTest, TakesSomeFramesAndTellsHowFarItIs) {
  Start(1);
  ExpectError("PreLoading Now");
  Start(2);
  // Two frames pass before anything arrives, then at most five pictures come per frame: 5, 10 and
  // 12. Completion takes one more frame, the sixth.
  for (const int loaded : {0, 0, 5, 10, 12}) {
    EXPECT_EQ(completed, 0);
    Frames(1);
    EXPECT_EQ(progress.size(), loaded);
  }
  Frames(1);
  EXPECT_EQ(progress, (std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}));
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(res.assetsCacheDict.size(), 12);
  // A finished id stays taken until UnloadPreLoad(), which also drops the twelve pictures; then
  // the same id can start again.
  ExpectError("Repeat PreLoad 1");
  Start(1);
  pipeline.UnloadPreLoad(1);
  EXPECT_TRUE(res.assetsCacheDict.empty());
  Start(1);
  Frames(6);
  EXPECT_EQ(completed, 2);
  pipeline.LoadPermanentAssets({}, {&loader, [this] { ++completed; }});
  EXPECT_EQ(completed, 3) << "there is nothing to wait for";
}

TEST_F(PreloadTest, UnloadedOnItsWayItEnds) {
  for (const bool isCached : {false, true}) {
    if (isCached) {
      for (const AssetId& id : assets) other.GetCacheAsset(id);
    }
    progress.clear();
    Start(1, [this](int count) {
      if (count == 3) pipeline.UnloadPreLoad(1);
    });
    Frames(5);
    EXPECT_EQ(progress.size(), 3);
    EXPECT_EQ(completed, 0);
    // Without a prior cache the three loaded pictures go with the preload. In the second round
    // they belong to other, so all twelve remain.
    EXPECT_EQ(res.assetsCacheDict.size(), isCached ? 12 : 0);
  }
}

}  // namespace
}  // namespace velomir
