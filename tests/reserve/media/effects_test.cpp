#include "reserve/media/effects.h"

#include <gtest/gtest.h>
#include <theora/theoraenc.h>

#include <cstdlib>

#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "engine/scene/world.h"
#include "framework/res/res_mgr.h"
#include "reserve/media/skeleton_anim_helper.h"
#include "reserve/media/sprite_helpers.h"
#include "reserve/media/video_player_component.h"
#include "support/expect_error.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

TEST(Effects, MoveTheirObjects) {
  SceneObject* object = SceneObject::Create("object");
  auto& shake = object->Add<ShakePosition>();
  object->SetLocalPosition({1, 2});
  object->SetLocalRotation({0, 0, 90});
  SceneObject* follower = SceneObject::Create("follower");
  follower->Add<FollowTransform>().target = object;
  follower->Add<Rotate>();
  follower->Add<ZRotateProxy>();
  shake.Shake();
  Engine::Get().Step(0.1f);
  EXPECT_EQ(object->GetLocalPosition(), Vec3(1, 2)) << "there is no curve yet";
  shake.shakeCurve = &ShakePosition::Glide;
  shake.Shake();
  shake.Shake();
  for (int i = 0; i < 2; ++i) Engine::Get().Step(0.1f);
  EXPECT_NEAR(object->GetLocalPosition().y, 2 + 0.5f * 0.648f, 0.01f);
  EXPECT_GT(follower->GetPosition().y, 2.1f);
  for (int i = 0; i < 4; ++i) Engine::Get().Step(0.1f);
  EXPECT_EQ(object->GetLocalPosition(), Vec3(1, 2));
  EXPECT_NEAR(follower->GetLocalRotation().y, 70, 0.1f);
  EXPECT_NEAR(follower->GetLocalRotation().z, -56, 0.1f);
}

TEST(Effects, ATaskWaitsAndCanBeCancelled) {
  SceneObject* object = SceneObject::Create("object");
  auto& task = object->Add<EffectTask>();
  int done = 0;
  task.duration = 0.25f;
  task.taskFunc = {&task, [&](SceneObject&) { ++done; }};
  const auto frames = [](int count) {
    for (int i = 0; i < count; ++i) Engine::Get().Step(0.1f);
  };
  frames(2);
  EXPECT_EQ(done, 0);
  frames(2);
  EXPECT_EQ(done, 1);
  task.Reset();
  task.Execute();
  object->SetActive(false);
  object->SetActive(true);
  frames(5);
  EXPECT_EQ(done, 1);
}

TEST(Effects, AFillIsSeenWhenItIsApplied) {
  auto& card = SceneObject::Create("card")->Add<SpriteRenderer>("Sprite/Maps/2");
  auto& fill = card.GetObject().Add<MPBFillColor>();
  fill.SetProperty(Color{1, 0, 0}, 0.5f);
  EXPECT_EQ(card.fill.a, 0);
  fill.ApplyPropertyBlock();
  EXPECT_EQ(card.fill, (Color{1, 0, 0, 0.5f}));
  fill.ApplyPropertyBlock(0.f);
  EXPECT_EQ(card.fill.a, 0);
  fill.phase = 1;
  fill.ApplyPropertyBlock();
  EXPECT_EQ(card.fill.a, 0);
  fill.ApplyComponentPropertyBlock();
  EXPECT_EQ(card.fill.a, 1);

  auto& order = card.GetObject().Add<PosSortingOrder2D>();
  card.GetObject().SetLocalScale(2);
  Engine::Get().Step(0.1f);
  EXPECT_EQ(order.spriteHalfSize, card.GetSize() * 0.01f);
}

TEST(Effects, APuppetPlaysAndHoldsStill) {
  auto& puppet = SceneObject::Create("wand")->Add<SkeletonAnimation>("MagicTap");
  std::string heard;
  int turns = 0;
  using Helper = SkeletonAnimHelper;
  Helper::AddCustomEvent(puppet, {&puppet, [&](const std::string& name) { heard = name; }});
  Helper::AddCompleteEvent(puppet, {&puppet, [&] { ++turns; }});
  Helper::PlayAnim(puppet, "Play", 2);
  Engine::Get().Step(0.2f);
  EXPECT_TRUE(Helper::IsPlayingAnim(puppet, "Play"));
  EXPECT_NEAR(Helper::GetCurAnimProgress(puppet), 0.2f / Helper::GetClipLength(puppet, "Play"), 0.001f);
  EXPECT_EQ(heard, "");
  Engine::Get().Step(0.2f);
  EXPECT_EQ(heard, "tap");
  Helper::StopCurrAnimJumpToFrame(puppet, 3);
  Engine::Get().Step(0.2f);
  EXPECT_FLOAT_EQ(Helper::GetCurrAnimTrack(puppet)->time, 0.1f);

  SceneObject* bones = Helper::SkeletonSpawnHierarchy(puppet);
  auto& hat = SceneObject::Create("hat", &puppet.GetObject())->Add<SkeletonAnimation>("MagicTap");
  Helper::AddSkeletonUtilityBone(hat).bone = "hand";
  Engine::Get().Step(0.1f);
  ASSERT_TRUE(bones->Find("hand"));
  EXPECT_NE(bones->Find("hand")->GetLocalPosition(), Vec3());
  EXPECT_EQ(hat.GetObject().GetLocalPosition(), bones->Find("hand")->GetLocalPosition());
  EXPECT_EQ(Helper::GetAnimState(puppet, "Play"), Helper::GetCurrAnimTrack(puppet));
  Helper::GetCurrAnimTrack(puppet)->timeScale = 1;
  for (int i = 0; i < 20; ++i) Engine::Get().Step(0.2f);
  EXPECT_EQ(turns, 2);
  EXPECT_EQ(Helper::GetClipLength(puppet, "none"), 0);
  Helper::PlayDefaultAnim(*SceneObject::Create("no puppet"));

  EXPECT_TRUE(Helper::IsCompletedPlayingAnim(puppet, "Play"));
  Helper::PlayAnim(puppet, "Play");
  Engine::Get().Step(0.1f);
  Helper::StopAnim(puppet);
  Engine::Get().Step(5);
  EXPECT_FALSE(Helper::IsCompletedPlayingAnim(puppet, "Play"));
  Helper::ContinuePlayAnim(puppet);
  for (int i = 0; i < 20; ++i) Engine::Get().Step(0.2f);
  EXPECT_TRUE(Helper::IsCompletedPlayingAnim(puppet, "Play"));
  Helper::PlayAnim(puppet, "Play", 0);
  for (int i = 0; i < 20; ++i) Engine::Get().Step(0.2f);
  EXPECT_FALSE(Helper::IsCompletedPlayingAnim(puppet, "Play")) << "it plays for ever";
  Helper::DeleteAnim(puppet.GetObject());
}

// So many pictures of 20 x 12 pixels, 30 a second.
std::string MakeFilm(int count) {
  th_info info;
  th_info_init(&info);
  info.frame_width = 32, info.frame_height = 16, info.pic_width = 20, info.pic_height = 12;
  info.fps_numerator = 30, info.fps_denominator = 1, info.pixel_fmt = TH_PF_420, info.quality = 32;
  th_enc_ctx* encoder = th_encode_alloc(&info);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);
  std::string film;
  ogg_packet packet;
  ogg_page page;
  const auto write = [&] {
    film.append(reinterpret_cast<char*>(page.header), page.header_len);
    film.append(reinterpret_cast<char*>(page.body), page.body_len);
  };
  th_comment comment;
  th_comment_init(&comment);
  while (th_encode_flushheader(encoder, &comment, &packet) > 0) {
    ogg_stream_packetin(&stream, &packet);
    while (ogg_stream_flush(&stream, &page)) write();
  }
  std::vector<unsigned char> light(32 * 16, 100), colour(16 * 8, 128);
  th_ycbcr_buffer picture = {
      {32, 16, 32, light.data()}, {16, 8, 16, colour.data()}, {16, 8, 16, colour.data()}};
  for (int i = 1; i <= count; ++i) {
    th_encode_ycbcr_in(encoder, picture);
    while (th_encode_packetout(encoder, i == count, &packet) > 0) ogg_stream_packetin(&stream, &packet);
  }
  while (ogg_stream_flush(&stream, &page)) write();
  ogg_stream_clear(&stream);
  th_comment_clear(&comment);
  th_info_clear(&info);
  th_encode_free(encoder);
  return film;
}

TEST(Effects, AFilmIsFasterThanItWasRecorded) {
  const TemporaryFolder assets;
  WriteFile(assets.path / "Video/intro.ogv", MakeFilm(48));  // 1.6 seconds
  setenv("VELOMIR_ASSETS", assets.path.c_str(), 1);
  SceneObject* eye = SceneObject::Create("eye");
  auto& video = SceneObject::Create("screen")->Add<VideoPlayerComponent>();
  int ends = 0;
  video.Init(&eye->Add<Camera>(), {eye, [&] { ++ends; }});
  video.Play("intro");
  const auto play = [](int tenths) {
    for (; tenths > 0; --tenths) Engine::Get().Step(0.1f);
  };
  EXPECT_EQ(TheoraClip(ResMgr::Loader().SyncLoadVideoClip("Video/intro")).GetPicture().size, Vec2(20, 12));
  play(9);
  EXPECT_EQ(ends, 0);
  play(2);
  EXPECT_EQ(ends, 1);

  // Without its camera nobody would see the end.
  auto& unseen = SceneObject::Create("screen")->Add<VideoPlayerComponent>();
  unseen.Init(eye->Get<Camera>(), {&World::Get(), [&] { ++ends; }});
  unseen.Play("intro");
  eye->Destroy();
  play(2);
  EXPECT_EQ(ends, 2);
  unsetenv("VELOMIR_ASSETS");
}

TEST(Effects, WhoWaitsForAMissingFilmGoesOn) {
  SceneObject* screen = SceneObject::Create("screen");
  Ref<VideoPlayerComponent> video = &screen->Add<VideoPlayerComponent>();
  int ends = 0;
  video->Init(nullptr, {video.Get(), [&] { ++ends; }});
  ExpectError("Load Asset Is Null:Video/none");
  video->Play("none");
  Engine::Get().Step(0.1f);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(video);
}

}  // namespace
}  // namespace velomir
