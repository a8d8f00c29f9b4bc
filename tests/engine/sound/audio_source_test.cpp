/*
 * Plays sounds through an AudioSource while the engine is stepped by hand, and checks with
 * IsPlaying when they run, pause and end. Waiting times are worked out from the length of the
 * loaded clip. The last test leaves the engine out and asks the Speaker directly for voices,
 * before and after it is closed.
 */
#include "engine/sound/audio_source.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/frame/engine.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

struct AudioSourceTest : testing::Test {
  AudioSource& source = SceneObject::Create("source")->Add<AudioSource>();
  Ref<AudioClip> clip = AudioClip::Load("Audio/CollectCardAudio");

  // ASSERT_TRUE needs a void function, so it can't stand in a constructor; when it fails here, the
  // test body is skipped.
  void SetUp() override {
    ASSERT_TRUE(clip);
    source.SetClip(clip);
  }
  // Runs whole steps of 0.05, so a wait may last up to about one step longer than asked, which the
  // margins in the tests allow for.
  void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.05f) Engine::Get().Step(0.05f);
  }
};

TEST_F(AudioSourceTest, PlaysForAsLongAsItsSoundLasts) {
  EXPECT_GT(clip->GetLength(), 0.3f);
  EXPECT_LT(clip->GetLength(), 2);
  source.Play();
  Wait(clip->GetLength() - 0.1f);
  EXPECT_TRUE(source.IsPlaying());
  Wait(0.2f);
  EXPECT_FALSE(source.IsPlaying());

  source.isLoop = true;
  source.Play();
  Wait(clip->GetLength() * 3);
  EXPECT_TRUE(source.IsPlaying());
}

TEST_F(AudioSourceTest, WaitsForItsDelayAndGoesOnAfterAPause) {
  source.PlayDelayed(1);
  // Delay and clip take 1 + length together, so about 0.5 seconds are left whatever the clip. The
  // 5 seconds of pause must not use them up: after 0.3 more it still plays, after another 0.5 it
  // has ended.
  Wait(clip->GetLength() + 0.5f);
  EXPECT_TRUE(source.IsPlaying());
  source.Pause();
  EXPECT_FALSE(source.IsPlaying());
  Wait(5);
  source.Play();
  Wait(0.3f);
  EXPECT_TRUE(source.IsPlaying());
  Wait(0.5f);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioSourceTest, IsSilentWhileTheGameIsOutOfSight) {
  source.isLoop = true;
  source.Play();
  World::Get().TellPause(true);
  EXPECT_FALSE(source.IsPlaying());
  World::Get().TellPause(false);
  EXPECT_TRUE(source.IsPlaying());

  // Nobody knows any more what a click belonged to.
  source.isLoop = false;
  World::Get().TellPause(true);
  World::Get().TellPause(false);
  EXPECT_FALSE(source.IsPlaying());

  // What was switched off meanwhile stays off.
  source.isLoop = true;
  source.Play();
  World::Get().TellPause(true);
  source.Pause();
  World::Get().TellPause(false);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioSourceTest, AMissingSoundIsNone) {
  EXPECT_FALSE(AudioClip::Load("Audio/NoSuchSound"));
  source.SetClip(nullptr);
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
}

// SDL's dummy device plays in real time to nobody.
TEST(Speaker, PlaysUntilItIsClosed) {
  // SDL reads this when its audio starts, so it has to be set before Open.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Speaker::Open();
  const auto clip = AudioClip::Load("Audio/GameSettleAudio");
  const auto music = AudioClip::Load("Audio/bgm_MainScene");
  const Speaker::Voice tune = Speaker::Play(*music, true, 0.5f);
  EXPECT_NE(tune, 0u);
  // While the music fades out, effects are heard and the next music begins.
  Speaker::Stop(tune);
  const Speaker::Voice voice = Speaker::Play(*clip, false, 1);
  EXPECT_NE(voice, 0u);
  EXPECT_NE(Speaker::Play(*music, true, 0.5f), 0u);
  Speaker::Close();
  Speaker::Stop(voice);
  // 0 stands for no voice, which is what Play returns once the Speaker is closed.
  EXPECT_EQ(Speaker::Play(*clip, false, 1), 0u);
  unsetenv("SDL_AUDIODRIVER");
}

}  // namespace
}  // namespace velomir
