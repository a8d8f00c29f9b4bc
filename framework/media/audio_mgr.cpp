/*
 * Plays music on one looping source, single effects on another, and overlapping effects on a pool
 * that grows on demand. Clips come from the resource cache by name, and a name without a clip
 * leaves the sources as they are. The two switches are read from the preferences at start and
 * written back on each change. Sounds requested by screens arrive through a callback registered
 * with the UI services, so the sources must exist before that is set.
 */
#include "framework/media/audio_mgr.h"

#include "engine/time/time.h"
#include "engine/ui/button.h"
#include "engine/ui/services.h"
#include "framework/core/prefs_util.h"
#include "framework/res/res_mgr.h"

namespace velomir {
namespace {

constexpr const char* kOpenBGMKey = "AudioMgr_isOpenBGM";
constexpr const char* kOpenEffectKey = "AudioMgr_isOpenEffect";
constexpr const char* kDefaultButtonSound = "ui_ButtonDefault";

}  // namespace

void AudioMgr::New() {
  bgmSource_ = &GetObject().Add<AudioSource>();
  bgmSource_->isLoop = true;
  effectSource_ = &GetObject().Add<AudioSource>();
  dynamicEffectSourcesGo_ = SceneObject::Create("DynamicAudioSource", &GetObject());
  InitAudioMode();
  UiServices::Get().playSound = {this, &AudioMgr::OnScreenSound};
}

void AudioMgr::InitAudioMode() {
  // Both switches count as on until the player has stored a choice.
  isOpenBGM_ = PrefsUtil::ReadBool(kOpenBGMKey, true);
  isOpenEffect_ = PrefsUtil::ReadBool(kOpenEffectKey, true);
  UiServices::Get().soundVolume = isOpenEffect_ ? 1 : 0;
}

void AudioMgr::InitDefaultButtonSound(const std::string& btnSound) {
  const std::string name = btnSound.empty() ? kDefaultButtonSound : btnSound;
  // A name without a clip leaves the earlier button sound in place.
  if (FindClip(name)) buttonSound_ = name;
}

void AudioMgr::SetOpenBGM(bool isOpen) {
  isOpenBGM_ = isOpen;
  PrefsUtil::WriteBool(kOpenBGMKey, isOpen);
  if (!isOpen) {
    bgmSource_->Pause();
  } else if (!bgmSource_->IsPlaying()) {
    bgmSource_->Play();
  }
}

void AudioMgr::SetOpenEffect(bool isOpen) {
  isOpenEffect_ = isOpen;
  UiServices::Get().soundVolume = isOpen ? 1 : 0;
  PrefsUtil::WriteBool(kOpenEffectKey, isOpen);
}

// Changes the music and the single effect channel only. Overlapping sounds get their volume anew
// each time they are played.
void AudioMgr::SetTimeScaleAndSoundVolume(int time, float volume) {
  Time::Get().scale = static_cast<float>(time);
  SetBgmVolume(volume);
  SetEffectVolume(volume);
}

Ref<AudioClip> AudioMgr::FindClip(const std::string& audioName) {
  if (audioName.empty()) return nullptr;
  return ResMgr::Loader().GetCache<Ref<AudioClip>>(ResourceDir + audioName);
}

void AudioMgr::PlayBGM(const std::string& audioName) {
  const auto clip = FindClip(audioName);
  // An unknown name leaves the current music playing, and the current clip isn't restarted.
  if (!clip || clip == bgmSource_->GetClip()) return;
  // The clip is set even while music is switched off, so SetOpenBGM can start the right piece
  // later.
  bgmSource_->SetClip(clip);
  if (isOpenBGM_) bgmSource_->Play();
}

void AudioMgr::StopBGM() {
  // Taking the clip away, instead of pausing, lets a later PlayBGM with the same name get past its
  // check for music that is already on.
  bgmSource_->SetClip(nullptr);
}

void AudioMgr::HoldBGM(bool isHeld) {
  // The flag is stored before the other checks, so it stays correct even when there is nothing to
  // pause. Only a change has an effect: a second hold in a row does nothing, and a single release
  // resumes the music.
  if (std::exchange(isHeld_, isHeld) == isHeld || !isOpenBGM_ || !bgmSource_ || !bgmSource_->GetClip())
    return;
  isHeld ? bgmSource_->Pause() : bgmSource_->Play();
}

void AudioMgr::PlayOnceEffect(const std::string& audioName, bool isLoop) {
  PlayOnceEffect(*effectSource_, audioName, isLoop);
}

void AudioMgr::PlayOnceEffect(AudioSource& source, const std::string& audioName, bool isLoop) {
  // With effects switched off there is no clip, and the source is left untouched, including a
  // sound it is still playing.
  const auto clip = isOpenEffect_ ? FindClip(audioName) : nullptr;
  if (!clip) return;
  source.SetClip(clip);
  source.isLoop = isLoop;
  source.PlayDelayed(0);
}

void AudioMgr::PlayFullOnceEffect(const std::string& audioName) {
  PlayFullOnceEffect(*effectSource_, audioName);
}

void AudioMgr::PlayFullOnceEffect(AudioSource& source, const std::string& audioName) {
  if (!source.IsPlaying()) PlayOnceEffect(source, audioName);
}

void AudioMgr::StopOnceEffect() {
  StopOnceEffect(*effectSource_);
}

void AudioMgr::StopOnceEffect(AudioSource& source) {
  source.SetClip(nullptr);
}

AudioSource* AudioMgr::NewAudioSource() {
  if (!newSource_) newSource_ = &GetObject().Add<AudioSource>();
  return newSource_.Get();
}

// Reuses the first source that isn't playing and adds one only when all are busy. Three sounds at
// once need three sources, which then stay for later sounds.
AudioSource& AudioMgr::GetIdleSource() {
  for (const auto& source : dynamicEffectSources_) {
    if (!source->IsPlaying()) return *source;
  }
  dynamicEffectSources_.emplace_back(&dynamicEffectSourcesGo_->Add<AudioSource>());
  return *dynamicEffectSources_.back();
}

void AudioMgr::PlayDynamicEffect(const std::string& audioName, float delay) {
  if (isOpenEffect_) PlayOverlapping(audioName, delay, 1);
}

void AudioMgr::PlayOverlapping(const std::string& audioName, float delay, float volume) {
  if (audioName.empty()) return;
  AudioSource& source = GetIdleSource();
  const auto clip = FindClip(audioName);
  if (!clip) return;
  source.SetClip(clip);
  // Set on every use, because a pooled source still has the volume of its previous sound.
  source.SetVolume(volume);
  source.PlayDelayed(delay);
}

void AudioMgr::PlayUIAudio() {
  PlayOnceEffect(kDefaultButtonSound);
}

// Screens have a volume of their own, which the sound switch of the settings sets.
void AudioMgr::OnScreenSound(const std::string& audioName) {
  const float volume = UiServices::Get().soundVolume;
  // The generic click name stands for the configured button sound; other names are played as they
  // are. If no button sound was set, the name is empty and nothing plays.
  if (volume > 0) PlayOverlapping(audioName == UiButton::kClickSound ? buttonSound_ : audioName, 0, volume);
}

}  // namespace velomir
