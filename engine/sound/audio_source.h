#pragma once

#include "engine/scene/component.h"
#include "engine/sound/speaker.h"

namespace velomir {

// Plays one sound at a time.
class AudioSource : public Component {
 public:
  AudioSource() = default;
  AudioSource(const AudioSource&) = delete;

  bool isLoop = false;

  Ref<AudioClip> GetClip() const { return clip_; }
  // Stops the sound of the old one.
  void SetClip(Ref<AudioClip> clip);
  float GetVolume() const { return volume_; }
  void SetVolume(float volume);

  // From the start; a paused sound goes on.
  void Play();
  void PlayDelayed(float seconds);
  void Pause();
  void Stop();
  // True while it waits for its delay, too.
  bool IsPlaying() const;

  void OnUpdate() override;
  // Silent while the game is out of sight. Then music goes on where it was; what else was heard is long over.
  void OnPause(bool isPaused) override;
  void OnDestroyed() override { Stop(); }

 private:
  enum class State { Idle, Waiting, Playing, Paused };

  void Start();

  Ref<AudioClip> clip_;
  float volume_ = 1;
  State state_ = State::Idle;
  bool isHeld_ = false;  // paused with the whole game
  // In real time: the start while it waits, the end while it plays, what is left while it is paused.
  double time_ = 0;
  Speaker::Voice voice_ = 0;
};

}  // namespace velomir
