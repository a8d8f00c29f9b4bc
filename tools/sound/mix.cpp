/*
 * Turns a score into finished stereo sound. Mix lets each instrument play its notes into one
 * shared track, adds the echo if the score asks for a room, sets the level and, unless it is a
 * loop, trims the end. The order matters: the level is measured with the echo in it, and silence
 * is judged at the final level. A loop keeps its length throughout, so what passes its end is
 * folded back to its start.
 */
#include "mix.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "instruments.h"
#include "room.h"

namespace velomir::sound {
namespace {

constexpr double kRoomTime = 3;  // seconds until the room is silent again
constexpr float kLoudestPeak = 0.89f;

// A loop wraps round: in a track of 88200 samples, a sound of 30000 that starts at 80000 leaves
// 8200 at the end and puts 21800 at the start. Any other track grows to fit.
void Add(Samples& track, const Samples& sound, std::size_t start, float loudness, bool isLoop) {
  if (!isLoop) track.resize(std::max(track.size(), start + sound.size()));
  for (std::size_t i = 0; i < sound.size(); ++i) track[(start + i) % track.size()] += loudness * sound[i];
}

// Nobody plays like a clock.
Note Humanly(Note note, std::minstd_rand& dice) {
  std::uniform_real_distribution<double> chance(-1, 1);
  // Without the lower bound an early first note would get a negative start, which becomes a huge
  // index.
  note.start = std::max(0.0, note.start + 0.008 * chance(dice));
  note.loudness *= 1 + 0.12 * chance(dice);
  return note;
}

void PlayNotes(Stereo& track, const Instrument& instrument, const std::vector<Note>& notes, bool isLoop) {
  std::minstd_rand dice(1);
  // Cosine and sine keep the power the same at every place: in the middle both are about 0.71, at
  // -1 the left side has it all.
  const double angle = (instrument.place + 1) * M_PI / 4;
  for (const Note& written : notes) {
    const Note note = isLoop ? Humanly(written, dice) : written;
    const std::size_t start = std::lround(note.start * kRate);
    const Samples sound = instrument.play(note, dice);
    const Samples second = instrument.isWide ? instrument.play(note, dice) : Samples();
    Add(track.left, sound, start, std::cos(angle), isLoop);
    Add(track.right, instrument.isWide ? second : sound, start, std::sin(angle), isLoop);
  }
}

void AddRoom(Stereo& track, const Score& score) {
  Room room;
  const std::size_t tail = kRoomTime * kRate;
  if (score.isLoop) {
    // The room still holds the end of the loop when it starts again.
    for (std::size_t i = track.Size() - std::min(tail, track.Size()); i < track.Size(); ++i) {
      room.Hear(track.left[i], track.right[i]);
    }
  } else {
    track.left.resize(track.Size() + tail);
    // Size() asks the left side, which has grown by now, so adding the tail again would make the
    // right side too long.
    track.right.resize(track.left.size());
  }
  for (std::size_t i = 0; i < track.Size(); ++i) {
    const auto [left, right] = room.Hear(track.left[i], track.right[i]);
    track.left[i] += score.room * left;
    track.right[i] += score.room * right;
  }
}

void Scale(Stereo& track, float factor) {
  for (Samples* side : {&track.left, &track.right}) {
    for (float& sample : *side) sample *= factor;
  }
}

float PeakOf(const Stereo& track) {
  float peak = 0;
  for (const Samples* side : {&track.left, &track.right}) {
    for (const float sample : *side) peak = std::max(peak, std::abs(sample));
  }
  return peak;
}

// Keeps at least one sample of a track that isn't empty, then fades the last twentieth of a second
// down to exactly zero.
void CutSilence(Stereo& track) {
  std::size_t end = track.Size();
  while (end > 1 && std::abs(track.left[end - 1]) + std::abs(track.right[end - 1]) < 0.0008f) --end;
  track.left.resize(end);
  track.right.resize(end);
  const std::size_t fade = std::min<std::size_t>(end, kRate / 20);
  for (std::size_t i = 0; i < fade; ++i) {
    track.left[end - 1 - i] *= float(i) / fade;
    track.right[end - 1 - i] *= float(i) / fade;
  }
}

}  // namespace

// Slides the window along one sample at a time, adding the new power and dropping the one that
// falls out. A sound shorter than the window is still divided by all of it, so it counts as
// quieter. The tiny addend keeps the logarithm finite: silence gives -120.
double LoudnessOf(const Stereo& sound) {
  const std::size_t window = kRate / 10;
  double sum = 0, loudest = 0;
  const auto power = [&](std::size_t i) {
    return (double(sound.left[i]) * sound.left[i] + double(sound.right[i]) * sound.right[i]) / 2;
  };
  for (std::size_t i = 0; i < sound.Size(); ++i) {
    sum += power(i) - (i >= window ? power(i - window) : 0);
    loudest = std::max(loudest, sum);
  }
  return 10 * std::log10(loudest / window + 1e-12);
}

Stereo Mix(const Score& score) {
  Stereo track;
  const std::size_t length = std::lround(score.length * kRate);
  track.left.resize(length);
  track.right.resize(length);
  for (const auto& [name, notes] : score.notes) {
    const Instrument* instrument = FindInstrument(name);
    if (!instrument) throw ScoreError("there is no instrument '" + name + "'");
    PlayNotes(track, *instrument, notes, score.isLoop);
  }
  if (score.room > 0) AddRoom(track, score);
  // The smaller factor wins, so a sound with sharp peaks stays quieter than asked. From -26 to -20
  // decibels takes a factor of 2.0, but a peak of 0.6 allows only 0.89 / 0.6 = 1.48.
  Scale(track, std::min(std::pow(10, (score.loudness - LoudnessOf(track)) / 20),
                        double(kLoudestPeak / PeakOf(track))));
  if (!score.isLoop) CutSilence(track);
  return track;
}

}  // namespace velomir::sound
