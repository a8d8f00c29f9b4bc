/*
 * Checks how the audio manager handles music, effects and the button sound by looking at its audio
 * sources after each call. Music plays from a source on the manager's own object, while effects
 * play from a child object. The fixture works on the singleton, and clips run on only as the
 * engine is stepped.
 */
#include "framework/media/audio_mgr.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/ui/services.h"
#include "framework/core/prefs_util.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

struct AudioMgrTest : testing::Test {
  AudioMgr& audio = *AudioMgr::Instance();

  AudioSource& Music() { return *audio.GetObject().Get<AudioSource>(); }
  // What the first of the overlapping sources plays.
  std::string FirstEffect() {
    // The child has to exist even before the first effect, because the result of Find is used at
    // once.
    const auto* source = audio.GetObject().Find("DynamicAudioSource")->Get<AudioSource>();
    return source && source->IsPlaying() ? source->GetClip()->GetName() : "";
  }
  void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.1f) Engine::Get().Step(0.1f);
  }
};

TEST_F(AudioMgrTest, RemembersTheSwitches) {
  EXPECT_TRUE(audio.IsOpenBGM() && audio.IsOpenEffect());
  EXPECT_EQ(UiServices::Get().soundVolume, 1);
  audio.SetOpenEffect(false);
  audio.SetOpenBGM(false);
  // The default passed is true, so a switch that had not been stored would read as true and fail
  // here.
  EXPECT_FALSE(PrefsUtil::ReadBool("AudioMgr_isOpenEffect", true));
  EXPECT_FALSE(PrefsUtil::ReadBool("AudioMgr_isOpenBGM", true));
}

TEST_F(AudioMgrTest, MusicFollowsItsSwitch) {
  audio.SetOpenBGM(false);
  audio.PlayBGM("bgm_MainScene");
  EXPECT_FALSE(Music().IsPlaying());
  audio.SetOpenBGM(true);
  EXPECT_TRUE(Music().IsPlaying());
  ExpectError("Load Asset Is Null:Audio/no such music");
  audio.PlayBGM("no such music");
  EXPECT_EQ(Music().GetClip()->GetName(), "bgm_MainScene");

  audio.SetOpenBGM(false);
  // Music asked for while the switch is off normally starts once it is on, but StopBGM drops that
  // request, so switching on stays silent.
  audio.PlayBGM("bgm_MainScene");
  EXPECT_FALSE(Music().IsPlaying());
  audio.StopBGM();
  audio.SetOpenBGM(true);
  EXPECT_FALSE(Music().IsPlaying());
  audio.PlayBGM("bgm_MainScene");
  EXPECT_TRUE(Music().IsPlaying());
}

TEST_F(AudioMgrTest, HeldMusicLeavesTheSwitchAlone) {
  audio.SetOpenBGM(true);
  audio.StopBGM();
  audio.HoldBGM(true);
  audio.PlayBGM("bgm_MainScene");
  EXPECT_FALSE(Music().IsPlaying());
  EXPECT_TRUE(audio.IsOpenBGM());
  audio.HoldBGM(false);
  EXPECT_TRUE(Music().IsPlaying());
  // Ending the hold must not override a switch that was turned off in the meantime.
  audio.HoldBGM(true);
  audio.SetOpenBGM(false);
  audio.HoldBGM(false);
  EXPECT_FALSE(Music().IsPlaying());
  audio.SetOpenBGM(true);
}

TEST_F(AudioMgrTest, EffectsOverlapAndReuseWhatIsIdle) {
  audio.PlayDynamicEffect("CollectCardAudio");
  audio.PlayDynamicEffect("RewardAudio");
  EXPECT_EQ(FirstEffect(), "CollectCardAudio");
  Wait(5);
  EXPECT_EQ(FirstEffect(), "");
  // After five seconds both clips have ended, so the first source is free and is taken again.
  audio.PlayDynamicEffect("RewardAudio", 0.5f);
  EXPECT_EQ(FirstEffect(), "RewardAudio");

  audio.SetOpenEffect(false);
  Wait(5);
  audio.PlayDynamicEffect("RewardAudio");
  EXPECT_EQ(FirstEffect(), "");
}

TEST_F(AudioMgrTest, ButtonsHaveASound) {
  const auto click = [] { UiServices::Get().playSound("Click"); };
  click();
  EXPECT_EQ(FirstEffect(), "");
  audio.InitDefaultButtonSound();
  UiServices::Get().soundVolume = 0;
  click();
  EXPECT_EQ(FirstEffect(), "");
  UiServices::Get().soundVolume = 1;
  click();
  EXPECT_EQ(FirstEffect(), "ui_ButtonDefault");
}

}  // namespace
}  // namespace velomir
