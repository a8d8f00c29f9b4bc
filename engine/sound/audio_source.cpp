/*
 * Turns play, delay, pause and stop into calls on one Speaker voice, and tells by real time, not
 * by asking the Speaker, whether a sound is over. What time_ means depends on state_, so the two
 * change together. A delayed sound begins in OnUpdate, at the first frame that reaches its time.
 */
#include "engine/sound/audio_source.h"

#include "engine/time/time.h"

namespace velomir {

void AudioSource::SetClip(Ref<AudioClip> clip) {
  if (clip == clip_) return;
  Stop();
  clip_ = std::move(clip);
}

void AudioSource::SetVolume(float volume) {
  volume_ = volume;
  if (state_ != State::Idle) Speaker::SetVolume(voice_, volume);
}

void AudioSource::Play() {
  isHeld_ = false;
  if (state_ != State::Paused) return PlayDelayed(0);
  state_ = State::Playing;
  time_ += Time::Get().realNow;
  Speaker::SetPaused(voice_, false);
}

void AudioSource::PlayDelayed(float seconds) {
  Stop();
  if (!clip_) return;
  time_ = Time::Get().realNow + seconds;
  state_ = State::Waiting;
  if (seconds <= 0) Start();
}

void AudioSource::Start() {
  state_ = State::Playing;
  // From start to end: a sound due at 12 that lasts 3 seconds gives 15. Paused at 13 it keeps 2,
  // and resumed at 20 it ends at 22.
  time_ += clip_->GetLength();
  voice_ = Speaker::Play(*clip_, isLoop, volume_);
}

void AudioSource::Pause() {
  isHeld_ = false;
  if (!IsPlaying() || state_ != State::Playing) return;
  state_ = State::Paused;
  time_ -= Time::Get().realNow;
  Speaker::SetPaused(voice_, true);
}

void AudioSource::Stop() {
  isHeld_ = false;
  if (IsPlaying() || state_ == State::Paused) Speaker::Stop(voice_);
  state_ = State::Idle;
}

bool AudioSource::IsPlaying() const {
  return state_ == State::Waiting || (state_ == State::Playing && (isLoop || Time::Get().realNow < time_));
}

void AudioSource::OnPause(bool isPaused) {
  if (!isPaused) return isHeld_ ? Play() : void();
  if (!IsPlaying()) return;
  if (!isLoop) return Stop();
  Pause();
  isHeld_ = true;
}

void AudioSource::OnUpdate() {
  if (state_ == State::Waiting && Time::Get().realNow >= time_) Start();
}

}  // namespace velomir
