#include "engine/sound/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/log.h"

namespace velomir {
namespace {

constexpr int kRate = 44100;
constexpr int kBlock = 1024;  // samples: a sound is heard 23 ms after it was asked for
constexpr int kChannels = 64;
constexpr int kMusic = kChannels;              // music has a place of its own
constexpr int kFadeIn = 1500, kFadeOut = 400;  // milliseconds, of music

struct State {
  bool isOpen = false;
  std::shared_ptr<Mix_Music> music;
  // Counts the sounds of each channel, so that a late call doesn't reach the next one.
  std::array<std::uint32_t, kChannels + 1> turns{};
};
State state;

int Loudness(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

Speaker::Voice NewVoice(int channel) {
  return ++state.turns[channel] << 8 | static_cast<std::uint32_t>(channel + 1);
}

// -1 for a voice that has ended.
int ChannelOf(Speaker::Voice voice) {
  const int channel = static_cast<int>(voice & 255) - 1;
  return state.isOpen && channel >= 0 && state.turns[channel] << 8 >> 8 == voice >> 8 ? channel : -1;
}

// `bytes` is what the music is read from while it plays, or none for a file.
Speaker::Voice PlayMusic(SDL_RWops* source, const std::shared_ptr<const std::string>& bytes, bool isLoop,
                         float volume) {
  Mix_HaltMusic();  // starting anew would wait for the end of a fade
  state.music = {Mix_LoadMUS_RW(source, 1), [bytes](Mix_Music* music) {
                   if (music) Mix_FreeMusic(music);
                 }};
  Mix_VolumeMusic(Loudness(volume));
  if (!state.music || Mix_FadeInMusic(state.music.get(), isLoop ? -1 : 0, kFadeIn) != 0) {
    LogUtil::LogWarning("[Audio]The music can't be played ({})", Mix_GetError());
    return 0;
  }
  return NewVoice(kMusic);
}

}  // namespace

void Speaker::Open() {
  if (state.isOpen) return;
  const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  // Asking first spares the log the complaints of the system's own sound library.
  const bool hasDevice = isReady && SDL_GetNumAudioDevices(0) != 0;
  state.isOpen = hasDevice && Mix_OpenAudio(kRate, MIX_DEFAULT_FORMAT, 2, kBlock) == 0;
  if (state.isOpen) {
    Mix_AllocateChannels(kChannels);
    return;
  }
  LogUtil::Log("[Audio]No sound on this machine ({})", isReady && !hasDevice ? "no device" : SDL_GetError());
  if (isReady) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::Close() {
  if (!state.isOpen) return;
  Mix_HaltMusic();
  state.music.reset();
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  state = {};
}

bool Speaker::IsOpen() {
  return state.isOpen;
}

SDL_RWops* Speaker::Open(const AudioClip& clip) {
  if (!clip.bytes_) return SDL_RWFromFile(clip.file_.c_str(), "rb");
  return SDL_RWFromConstMem(clip.bytes_->data(), static_cast<int>(clip.bytes_->size()));
}

void Speaker::Decode(AudioClip& clip) {
  if (!state.isOpen || clip.IsMusic() || clip.decoded_) return;
  clip.decoded_ = {Mix_LoadWAV_RW(Open(clip), 1), [](Mix_Chunk* chunk) {
                     if (chunk) Mix_FreeChunk(chunk);
                   }};
}

Speaker::Voice Speaker::Play(AudioClip& clip, bool isLoop, float volume) {
  if (!state.isOpen) return 0;
  if (clip.IsMusic()) return PlayMusic(Open(clip), clip.bytes_, isLoop, volume);
  Decode(clip);
  auto* chunk = static_cast<Mix_Chunk*>(clip.decoded_.get());
  const int channel = Mix_GroupAvailable(-1);
  if (!chunk || channel < 0) return 0;
  Mix_Volume(channel, Loudness(volume));
  return Mix_PlayChannel(channel, chunk, isLoop ? -1 : 0) == channel ? NewVoice(channel) : 0;
}

void Speaker::Stop(Voice voice) {
  const int channel = ChannelOf(voice);
  if (channel < 0) return;
  if (channel == kMusic) {
    Mix_PausedMusic() ? Mix_HaltMusic() : Mix_FadeOutMusic(kFadeOut);
  } else {
    Mix_HaltChannel(channel);
  }
}

void Speaker::SetPaused(Voice voice, bool isPaused) {
  const int channel = ChannelOf(voice);
  if (channel == kMusic) {
    isPaused ? Mix_PauseMusic() : Mix_ResumeMusic();
  } else if (channel >= 0) {
    isPaused ? Mix_Pause(channel) : Mix_Resume(channel);
  }
}

void Speaker::SetVolume(Voice voice, float volume) {
  const int channel = ChannelOf(voice);
  if (channel == kMusic) {
    Mix_VolumeMusic(Loudness(volume));
  } else if (channel >= 0) {
    Mix_Volume(channel, Loudness(volume));
  }
}

}  // namespace velomir
