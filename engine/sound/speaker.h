#pragma once

#include <cstdint>

#include "engine/sound/audio_clip.h"

struct SDL_RWops;

namespace velomir {

// The machine's loudspeaker. Everything works without one: nothing is heard then, and sounds take their time
// all the same. Game code plays through an AudioSource.
class Speaker {
 public:
  // One line in the log when this machine can't play.
  static void Open();
  static void Close();
  static bool IsOpen();

  // A playing sound; 0 for none. One that has ended can be asked for anything, without effect.
  using Voice = std::uint32_t;
  static Voice Play(AudioClip& clip, bool isLoop, float volume);
  static void Stop(Voice voice);
  static void SetPaused(Voice voice, bool isPaused);
  static void SetVolume(Voice voice, float volume);

 private:
  friend class AudioClip;
  static void Decode(AudioClip& clip);
  static SDL_RWops* Open(const AudioClip& clip);
};

}  // namespace velomir
