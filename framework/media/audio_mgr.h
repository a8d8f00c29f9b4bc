#pragma once

#include <string>
#include <vector>

#include "engine/sound/audio_source.h"
#include "framework/core/singleton.h"

namespace velomir {

// Plays everything that is heard: the music, one effect at a time whose sounds replace each other, and
// effects that may overlap. Sounds are named like their files in assets/sound. A name without a sound plays
// nothing.
class AudioMgr : public BaseMonoMgr<AudioMgr> {
 public:
  static constexpr const char* ResourceDir = "Audio/";

  void New() override;
  // The sound of every button that has none of its own.
  void InitDefaultButtonSound(const std::string& btnSound = {});

  // The player's two switches, kept between runs. Effects that are playing go on when they are switched off.
  bool IsOpenBGM() const { return isOpenBGM_; }
  void SetOpenBGM(bool isOpen);
  bool IsOpenEffect() const { return isOpenEffect_; }
  void SetOpenEffect(bool isOpen);

  float GetBgmVolume() const { return bgmSource_->GetVolume(); }
  void SetBgmVolume(float volume) { bgmSource_->SetVolume(volume); }
  float GetEffectVolume() const { return effectSource_->GetVolume(); }
  void SetEffectVolume(float volume) { effectSource_->SetVolume(volume); }
  void SetTimeScaleAndSoundVolume(int time, float volume);

  // Music that is on already isn't started again.
  void PlayBGM(const std::string& audioName);
  void StopBGM();
  // Pauses it for something that has a sound of its own, such as a video; the player's switch stays.
  void HoldBGM(bool isHeld);

  // On the one effect channel, or on a source of the caller's own.
  void PlayOnceEffect(const std::string& audioName, bool isLoop = false);
  void PlayOnceEffect(AudioSource& source, const std::string& audioName, bool isLoop = false);
  // Only when nothing is playing there.
  void PlayFullOnceEffect(const std::string& audioName);
  void PlayFullOnceEffect(AudioSource& source, const std::string& audioName);
  void StopOnceEffect();
  void StopOnceEffect(AudioSource& source);
  void PauseOnceEffect() { effectSource_->Pause(); }
  void ContinuousOnceEffect() { effectSource_->Play(); }
  // One more source, the same for everybody who asks.
  AudioSource* NewAudioSource();

  // Over whatever else is playing.
  void PlayDynamicEffect(const std::string& audioName, float delay = 0);
  void PlayPlayGameAudio(const std::string& audioName, float delay = 0) {
    PlayDynamicEffect(audioName, delay);
  }
  void PlayUIAudio();

 private:
  void InitAudioMode();
  static Ref<AudioClip> FindClip(const std::string& audioName);
  AudioSource& GetIdleSource();
  void PlayOverlapping(const std::string& audioName, float delay, float volume);
  void OnScreenSound(const std::string& audioName);

  Ref<AudioSource> bgmSource_;
  Ref<AudioSource> effectSource_;
  Ref<AudioSource> newSource_;
  Ref<SceneObject> dynamicEffectSourcesGo_;
  std::vector<Ref<AudioSource>> dynamicEffectSources_;
  std::string buttonSound_;
  bool isOpenBGM_ = true;
  bool isOpenEffect_ = true;
  bool isHeld_ = false;
};

}  // namespace velomir
