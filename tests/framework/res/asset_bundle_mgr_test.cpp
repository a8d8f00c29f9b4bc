/*
 * Packs small bundles into the platform's data folder and loads from them, first through the
 * bundle manager alone, then through the loaders, pictures, screens and fonts that sit on top of
 * it. The fixture writes a manifest whose chain of needs runs from card over common to shared, and
 * the tests follow which bundles remain loaded as uses are taken and given back. Later loads are
 * heard as text in one string, which grows while the engine is stepped. The bundle mode has to be
 * switched on before the assets are initialised.
 */
#include "framework/res/asset_bundle_mgr.h"

#include <gmock/gmock.h>

#include "engine/draw/skeleton_data.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "engine/scene/renderers.h"
#include "framework/core/base64.h"
#include "framework/core/compression.h"
#include "framework/res/ab_decrypt_util.h"
#include "framework/res/ab_pak_util.h"
#include "framework/res/path_util.h"
#include "framework/res/res_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "support/expect_error.h"
#include "support/run_until.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct AssetBundleTest : testing::Test, Tracked {
  AssetBundleMgr& bundles = *AssetBundleMgr::Instance();
  std::string heard;

  AssetBundleTest() {
    AppConst::Get().IsDevelopMode = false;
    // "card" needs "common", which needs "shared"; "lone" needs nothing.
    Pack("android", {{"AssetBundleManifest.json", R"({"atlas/card.bytes": ["atlas/common.bytes"],
        "atlas/common.bytes": ["shared.bytes"], "shared.bytes": [], "lone.bytes": [], "torn.bytes": [],
        "needy.bytes": ["torn.bytes"], "dynamicfont/dynamicfont.bytes": []})"}});
    Pack("atlas/card.bytes", {{"name.txt", "a card"}});
    Pack("atlas/common.bytes", {{"name.txt", "common"}, {"sign.png", Png()}});
    Pack("shared.bytes",
         {{"name.txt", "shared"}, {"win.ogg", ReadFile(AssetsFolder() / "Audio/big.ogg").value()}});
    Pack("lone.bytes", {{"name.txt", "alone"}});
    Pack("needy.bytes", {{"name.txt", "needy"}});
    // Exists but can't be opened, so needy.bytes, itself intact, fails through what it needs.
    WriteFile(PathUtil::PlatformDataPath() / "torn.bytes", "no archive");
    EXPECT_TRUE(bundles.InitAssetBundle());
  }

  // Zips the given files under a bundle name that may contain folders. Packing the same name again
  // replaces the archive on disk, which tests use to change or mend a bundle.
  static void Pack(const std::string& name, const std::map<std::string, std::string>& files) {
    TemporaryFolder folder;
    for (const auto& [file, content] : files) WriteFile(folder.path / "bundle" / file, content);
    std::filesystem::create_directories((PathUtil::PlatformDataPath() / name).parent_path());
    EXPECT_TRUE(GZipHelper::ZipAll(folder.path / "bundle", PathUtil::PlatformDataPath() / name));
  }
  // A picture of 1 x 1 pixels.
  static std::string Png() {
    return Base64EncodeUtil::Base64Decode(
        "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR4nGP4z8DwHwAFAAH/iZk9HQAAAABJRU5ErkJggg==");
  }
  // Takes one use of the bundle with every successful call, to be given back with UnloadAsset(). A
  // failed load leaves no TextAsset in the result, which reads as "none".
  std::string Text(const std::string& pak) {
    const Asset asset = bundles.SyncLoad(pak, "name", UAssetType::TextAsset);
    const auto* text = std::get_if<TextAsset>(&asset);
    return text ? **text : "none";
  }
  void LoadLater(const std::string& pak) {
    bundles.Load(pak, "name", UAssetType::TextAsset, {this, [this](const Asset& asset) {
                                                        const auto* text = std::get_if<TextAsset>(&asset);
                                                        heard += (text ? **text : "none") + "; ";
                                                      }});
  }
  // Counts characters, separators included: "a card; " has 8, so three answers need 24. What is
  // heard beyond that is returned too and spoils the comparison.
  std::string WaitFor(std::size_t length) {
    RunUntil([&] { return Engine::Get().Step(0.01f), heard.size() >= length; });
    return heard;
  }
};

TEST_F(AssetBundleTest, ABundleStaysWhileItIsUsed) {
  bundles.AddStaticAssetBundle("shared.bytes");
  EXPECT_EQ(Text("Atlas/Card.bytes"), "a card");
  EXPECT_THAT(bundles.GetLoadedABsInfo(),
              ElementsAre("atlas/card.bytes", "atlas/common.bytes", "shared.bytes"));
  EXPECT_EQ(Text("atlas/common.bytes"), "common");
  bundles.UnloadAsset("atlas/card.bytes");
  // card goes with its last use. common was needed by card and also loaded by itself, so one use
  // remains.
  EXPECT_THAT(bundles.GetLoadedABsInfo(), ElementsAre("atlas/common.bytes", "shared.bytes"));
  bundles.AddStaticAssetBundle("atlas/common.bytes");  // too late
  bundles.UnloadAsset("atlas/common.bytes");
  bundles.UnloadNullReferenceAB();
  // shared has lost everything that needed it and remains because it was made static before it was
  // loaded; common became static after its loading, which didn't protect it.
  EXPECT_THAT(bundles.GetLoadedABsInfo(), ElementsAre("shared.bytes"));
}

TEST_F(AssetBundleTest, EveryLoadHasToBeEnded) {
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Text("lone.bytes"), "alone");
  for (const int left : {1, 1, 0}) {
    bundles.UnloadAsset("lone.bytes");
    EXPECT_EQ(bundles.GetLoadedABsInfo().size(), left);
  }
}

TEST_F(AssetBundleTest, NoticesASingleDamagedByte) {
  const auto file = PathUtil::PlatformDataPath() / "lone.bytes";
  std::string bytes;
  // About 20 thousand digits, so that the byte in the middle of the archive belongs to the packed
  // content.
  for (int i = 0; i < 3000; ++i) bytes += std::to_string(i * i);
  Pack("lone.bytes", {{"name.txt", bytes}});
  std::string archive = ReadFile(file).value();
  archive[archive.size() / 2] ^= 1;
  WriteFile(file, archive);
  ExpectError("Loaded Asset Is Null:lone.bytes->name");
  EXPECT_EQ(Text("lone.bytes"), "none");
}

TEST_F(AssetBundleTest, WhatAnotherNeedsStaysThoughItIsReleasedTooOften) {
  EXPECT_EQ(Text("atlas/card.bytes"), "a card");
  // Nobody loaded shared directly; it is held by common's need, which can't be taken away from
  // outside.
  for (int i = 0; i < 3; ++i) bundles.UnloadAsset("shared.bytes");
  bundles.UnloadNullReferenceAB();
  EXPECT_EQ(bundles.GetLoadedABsInfo().size(), 3);
  // A use of its own now, which the surplus releases haven't eaten up: it outlasts card and
  // common.
  EXPECT_EQ(Text("shared.bytes"), "shared");
  bundles.UnloadAsset("atlas/card.bytes");
  EXPECT_THAT(bundles.GetLoadedABsInfo(), ElementsAre("shared.bytes"));
}

TEST_F(AssetBundleTest, HoldsPicturesAndSounds) {
  const Asset picture = bundles.SyncLoad("atlas/common.bytes", "sign", UAssetType::Sprite);
  EXPECT_EQ(std::get<Picture>(picture).size, Vec2(1, 1));
  // The same picture asked for as a prefab makes an object that shows it.
  const Asset prefab = bundles.SyncLoad("atlas/common.bytes", "sign", UAssetType::Prefab);
  EXPECT_EQ(std::get<Prefab>(prefab).Make()->Get<SpriteRenderer>()->GetPicture().size, Vec2(1, 1));
  const Asset sound = bundles.SyncLoad("shared.bytes", "win", UAssetType::AudioClip);
  EXPECT_GT(std::get<Ref<AudioClip>>(sound)->GetLength(), 0.1f);
  bundles.UnloadAllLoadedAB();
  // A Ref doesn't keep its clip alive: once the bundles are unloaded, one held outside is empty.
  EXPECT_FALSE(std::get<Ref<AudioClip>>(sound));
}

TEST_F(AssetBundleTest, RequestsShareOneReadingAndAreAllAnswered) {
  for (int i = 0; i < 3; ++i) LoadLater("atlas/card.bytes");
  EXPECT_EQ(Text("shared.bytes"), "shared");  // at once, though it is being read
  bundles.UnloadAsset("shared.bytes");        // waited for, it stays
  EXPECT_EQ(WaitFor(24), "a card; a card; a card; ");
  EXPECT_EQ(bundles.GetLoadedABsInfo().size(), 3);
}

TEST_F(AssetBundleTest, WhatCantBeReadIsNoneForEverybody) {
  ExpectError("GetCheckABPakName Error:unknown.bytes");
  EXPECT_EQ(Text("unknown.bytes"), "none");
  // The first pair of errors belongs to the load at once, the second to the later one.
  for (const char* error : {"SyncGetAssetBundle Error: needy.bytes", "Dependency Incomplete needy.bytes"}) {
    ExpectError("can't read");
    ExpectError(error);
  }
  EXPECT_EQ(Text("needy.bytes"), "none");
  LoadLater("needy.bytes");
  EXPECT_EQ(WaitFor(6), "none; ");
  ExpectError("Loaded Asset Is Null:lone.bytes->other");
  bundles.SyncLoad("lone.bytes", "other", UAssetType::TextAsset);

  // It can be read after all.
  Pack("torn.bytes", {{"name.txt", "whole"}});
  // The earlier failures aren't remembered: torn.bytes is read anew.
  EXPECT_EQ(Text("needy.bytes"), "needy");
  bundles.UnloadNullReferenceAB();
  EXPECT_EQ(Text("needy.bytes"), "needy");
}

struct BundleModeTest : AssetBundleTest {
  ResMgr& res = *ResMgr::Instance();

  BundleModeTest() {
    res.isResourcesMode = false;
    res.InitAssets();
  }
};

TEST_F(BundleModeTest, EveryLoaderFindsItsAssetsInBundles) {
  EXPECT_TRUE(ResMgr::Loader().SyncLoadSprite("Atlas/Common/sign"));
  ResMgr::Loader().LoadSprite("Atlas/Common/sign",
                              {this, [this](const Picture& sign) { heard += sign.name; }});
  EXPECT_EQ(WaitFor(4), "sign");
}

TEST_F(BundleModeTest, WhatNoBundleHasComesFromTheGamesOwnFiles) {
  // The manifest has no atlas/cards1.bytes here, so the picture has its own size and not the 1 x 1
  // of a packed one.
  EXPECT_EQ(ResMgr::Loader().SyncLoadSprite("Atlas/Cards1/img_hearts_a1").size, Vec2(100, 148));
  EXPECT_TRUE(ResMgr::Loader().SyncLoadTextAsset("settings"));
  EXPECT_EQ(AudioClip::Load("Audio/RewardAudio")->GetName(), "RewardAudio");
}

// Also what was shown before there were any bundles.
TEST_F(AssetBundleTest, ABundleReplacesAnyPictureAndScreen) {
  Pack("android", {{"AssetBundleManifest.json",
                    R"({"atlas/cards1.bytes": [], "ui/common.bytes": [], "skeleton/magictap.bytes": []})"}});
  Pack("atlas/cards1.bytes", {{"img_hearts_a1.png", Png()}});
  Pack("ui/common.bytes", {{"portrait.xml", "<component width=\"7\" height=\"7\"/>"}});
  Pack("skeleton/magictap.bytes", {{"MagicTap.json", R"({"bones": [{"name": "new"}]})"}});
  // Looked at before the bundles are in use, so that the old picture and screen have been loaded
  // once and would be found again if something kept them.
  EXPECT_EQ(Pictures::Get("Atlas/Cards1/img_hearts_a1").size, Vec2(100, 148));
  EXPECT_NE(UiItems::Create("ui://common/portrait")->GetSize(), Vec2(7, 7));
  ResMgr::Instance()->isResourcesMode = false;
  ResMgr::Instance()->InitAssets();
  EXPECT_EQ(Pictures::Get("Atlas/Cards1/img_hearts_a1").size, Vec2(1, 1));
  EXPECT_EQ(SpriteRenderer("Atlas/Cards1/img_hearts_a1").GetSize(), Vec2(1, 1));
  // Bundles replace single items: what cards1 and common don't contain still comes from the game.
  EXPECT_EQ(Pictures::Get("Atlas/Cards1/img_hearts_two1").size, Vec2(100, 148));
  EXPECT_EQ(UiItems::Create("ui://common/portrait")->GetSize(), Vec2(7, 7));
  EXPECT_TRUE(UiItems::Has("ui://common/panel"));
  EXPECT_EQ(SkeletonData::Load("MagicTap")->bones.front().name, "new");
}

TEST_F(BundleModeTest, FindsPicturesThatAreHiddenBehindATextInTheirFile) {
  // Copies a bundle with a text before it, so the archive begins at an offset: 5 for "12345", 4
  // for "hash".
  const auto hide = [](const char* bundle, const std::string& text) {
    const auto file = DataFolder() / "Pak" / bundle;
    WriteFile(file, text + ReadFile(PathUtil::PlatformDataPath() / bundle).value());
    return file;
  };
  Pack("ETextureMap.bytes", {{"etexturemap.bytes", R"({"pathMapDict": {"Texture/hidden": "sign"}})"}});
  res.textureDecryptABMap = ABDecryptUtil::GetABDecryptMap(hide("ETextureMap.bytes", "12345"), 5);
  res.textureDecryptAB = ABDecryptUtil::LoadOffsetAssetBundle(hide("atlas/common.bytes", "hash"), "hash");
  // Two steps: the map turns Texture/hidden into sign, and sign is then looked up in the second
  // bundle.
  EXPECT_TRUE(ResMgr::Loader().SyncLoadSprite("Texture/hidden"));
  ResMgr::Loader().LoadSprite("Texture/hidden", {this, [this](const Picture& sign) { heard += sign.name; }});
  EXPECT_EQ(WaitFor(4), "sign");
}

TEST_F(BundleModeTest, ScreensKnowARegisteredFontByItsName) {
  Pack("dynamicfont/dynamicfont.bytes",
       {{"Title.ttf", ReadFile(AssetsFolder() / "fonts/Quicksand-Bold.ttf").value()}});
  UIMgr::Instance()->RegisterFont("Title");
  const auto font = ResMgr::Loader().GetCache<Ref<Font>>("DynamicFont/Title");
  ASSERT_TRUE(font);
  // Compares addresses: the name, the default style and the cache must lead to the same font
  // object.
  EXPECT_EQ(&Font::Get("Title"), font.Get());
  EXPECT_EQ(&Font::Get(TextStyle().font), font.Get());
  EXPECT_EQ(font->GetAdvance('a'), Font::Get("Quicksand-Bold").GetAdvance('a'));
  bundles.UnloadAllLoadedAB();
  EXPECT_EQ(&Font::Get(""), &Font::Get("Lato-Bold"));
}

// Folders decide. Under Atlas and Prefab the second part names the bundle, so
// Prefab/Lobby/Sub/Item lies in Prefab/Lobby.bytes, while the sound under Audio has a bundle of
// its own. Case matters here, unlike in the bundle manager, which took Atlas/Card.bytes for
// atlas/card.bytes.
TEST(ABPakUtil, NamesTheBundleOfAnAsset) {
  for (const auto& [path, pak] : std::map<std::string, std::string>{
           {"Shader/UI/Image", "shared/staticshared.bytes"},
           {"EffectLib/Fx/Spark", "shared/effectlibshared.bytes"},
           {"DynamicFont/Title", "DynamicFont/DynamicFont.bytes"},
           {"Atlas/Common/btn_ok", "Atlas/Common.bytes"},
           {"Prefab/Lobby/Sub/Item", "Prefab/Lobby.bytes"},
           {"Audio/Bgm/Main", "Audio/Bgm/Main.bytes"},
           {"atlas/Common/x", "atlas/Common/x.bytes"},  // no such folder
           {"settings", "settings.bytes"},
       }) {
    EXPECT_EQ(ABPakUtil::GetABPak(path), pak);
  }
}

}  // namespace
}  // namespace velomir
