#include "instruments.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <utility>

namespace velomir::sound {
namespace {

constexpr double kTurn = 2 * M_PI;

double Noise(std::minstd_rand& dice) {
  return std::uniform_real_distribution<double>(-1, 1)(dice);
}

// Lets the high sounds fade: the higher `cutoff`, in hertz, the more of them stays.
class Softener {
 public:
  explicit Softener(double cutoff) : share_(1 - std::exp(-kTurn * cutoff / kRate)) {}
  double operator()(double sample) { return value_ += share_ * (sample - value_); }

 private:
  double share_;
  double value_ = 0;
};

// Slowly from 0 to 1.
float Swelling(float at) {
  return at * at * (3 - 2 * at);
}

// Ends without a click.
Samples Faded(Samples samples, double seconds = 0.01) {
  const std::size_t length = std::min(samples.size(), std::size_t(seconds * kRate));
  for (std::size_t i = 0; i < length; ++i) samples[samples.size() - 1 - i] *= float(i) / length;
  return samples;
}

// One of the sounds that a struck body rings with.
struct Ring {
  double ratio;  // of its pitch to the note's
  double loudness;
  double time;  // until it is a thousandth as loud
};

void AddRing(Samples& samples, double pitch, double loudness, double time) {
  if (pitch > kRate * 0.45) return;
  const double fade = std::pow(0.001, 1 / (time * kRate));
  const double turn = 2 * std::cos(kTurn * pitch / kRate) * fade;
  double before = -std::sin(kTurn * pitch / kRate) / fade;
  double now = 0;
  for (float& sample : samples) {
    sample += loudness * now;
    now = turn * now - fade * fade * std::exchange(before, now);
  }
}

template<std::size_t Count>
Samples Struck(const Note& note, const Ring (&rings)[Count], double softness) {
  const double longest =
      std::max_element(std::begin(rings), std::end(rings), [](const Ring& a, const Ring& b) {
        return a.time < b.time;
      })->time;
  // High notes ring for a shorter time.
  const double time = std::pow(440 / note.pitch, 0.6);
  Samples samples(longest * time * kRate);
  for (const Ring& ring : rings) {
    AddRing(samples, note.pitch * ring.ratio, ring.loudness * note.loudness, ring.time * time);
  }
  // A soft mallet takes a moment to leave.
  const std::size_t attack = softness * kRate;
  for (std::size_t i = 0; i < std::min(attack, samples.size()); ++i) {
    samples[i] *= Swelling(float(i) / attack);
  }
  return Faded(std::move(samples));
}

Samples Marimba(const Note& note, std::minstd_rand&) {
  return Struck(note, {{1, 0.8, 1.3}, {3.93, 0.14, 0.35}, {9.2, 0.04, 0.12}}, 0.004);
}

Samples Celesta(const Note& note, std::minstd_rand&) {
  return Struck(note, {{1, 0.6, 2.6}, {2.0, 0.1, 1.4}, {3.01, 0.06, 0.9}, {5.4, 0.03, 0.3}}, 0.002);
}

// A small wooden block.
Samples Wood(const Note& note, std::minstd_rand&) {
  return Struck(note, {{1, 0.8, 0.16}, {2.57, 0.25, 0.08}, {4.6, 0.1, 0.04}}, 0.001);
}

Samples Bass(const Note& note, std::minstd_rand&) {
  return Struck(note, {{1, 0.5, 1.9}, {2, 0.3, 1.1}, {3, 0.1, 0.6}}, 0.012);
}

// A plucked string: a short noise that runs up and down the string and gets softer each time.
Samples Harp(const Note& note, std::minstd_rand& dice) {
  const double period = kRate / note.pitch;
  const double ringTime = 3.2 * std::pow(220 / note.pitch, 0.5);
  const double keep = std::pow(0.001, period / (ringTime * kRate));
  const double dullness = 0.42;
  // The string's length is a whole number of samples; the rest is a filter that only delays.
  const double length = period - dullness;
  const int whole = int(length - 0.3);
  const double rest = length - whole;
  const double delay = (1 - rest) / (1 + rest);

  std::vector<double> string(whole);
  Softener finger(note.pitch * (3 + 4 * note.loudness)), thumb(note.pitch * 8);
  for (double& point : string) point = thumb(finger(Noise(dice)));
  const std::vector<double> plucked = string;
  double mean = 0;
  for (int i = 0; i < whole; ++i) {
    string[i] -= plucked[(i + whole - whole / 5) % whole];
    mean += string[i] / whole;
  }
  double power = 0;
  for (double& point : string) {
    point -= mean;
    power += point * point / whole;
  }
  const double scale = 0.35 * note.loudness / std::sqrt(power);

  Samples samples(ringTime * 0.9 * kRate);
  double before = 0, delayedIn = 0, delayedOut = 0;
  for (std::size_t i = 0; i < samples.size(); ++i) {
    double& point = string[i % whole];
    samples[i] = point * scale;
    const double softened = keep * ((1 - dullness) * point + dullness * std::exchange(before, point));
    delayedOut = delay * (softened - delayedOut) + std::exchange(delayedIn, softened);
    point = delayedOut;
  }
  return Faded(std::move(samples), 0.2);
}

struct Shape {
  double attack, release;  // seconds
};

void Swell(Samples& samples, const Shape& shape) {
  const std::size_t attack = std::min<std::size_t>(shape.attack * kRate, samples.size());
  const std::size_t release = std::min<std::size_t>(shape.release * kRate, samples.size());
  for (std::size_t i = 0; i < attack; ++i) samples[i] *= Swelling(float(i) / attack);
  for (std::size_t i = 0; i < release; ++i) samples[samples.size() - 1 - i] *= Swelling(float(i) / release);
}

// A tone that can be held, from the loudness of each overtone.
class Tone {
 public:
  Tone(std::initializer_list<double> overtones) {
    for (int i = 0; i <= kSize; ++i) {
      int number = 0;
      for (const double loudness : overtones) wave_[i] += loudness * std::sin(kTurn * ++number * i / kSize);
    }
  }

  // The phase is a share of 2^32, so that it starts again by itself.
  void Add(Samples& samples, double pitch, float loudness, double vibrato, std::uint32_t phase) const {
    const double step = pitch / kRate * 4294967296.0;
    double bend = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
      if (vibrato > 0 && i % 64 == 0) {
        const double now = double(i) / kRate;
        bend = step * vibrato * std::min(1.0, now / 1.2) * std::sin(kTurn * 4.6 * now);
      }
      phase += std::uint32_t(step + bend);
      const std::uint32_t at = phase >> kFine;
      const float rest = (phase & ((1u << kFine) - 1)) * (1.0f / (1u << kFine));
      samples[i] += loudness * (wave_[at] + rest * (wave_[at + 1] - wave_[at]));
    }
  }

 private:
  static constexpr int kSize = 2048;
  static constexpr int kFine = 21;  // bits of the phase between two points

  float wave_[kSize + 1] = {};
};

// Voices that are a little out of tune with each other.
Samples Pad(const Note& note, std::minstd_rand& dice) {
  static const Tone tone{0.5, 0.2, 0.09, 0.05, 0.02, 0.012};
  const Shape shape{1.3, 2.2};
  Samples samples((note.length + shape.release) * kRate);
  for (const double cents : {-4.0, 4.0}) {
    tone.Add(samples, note.pitch * std::pow(2, (cents + 2 * Noise(dice)) / 1200), note.loudness * 0.16f, 0,
             dice() * 2);
  }
  Swell(samples, shape);
  return samples;
}

Samples Flute(const Note& note, std::minstd_rand& dice) {
  static const Tone tone{0.6, 0.11, 0.05, 0.01};
  const Shape shape{0.12, 0.3};
  Samples samples((note.length + shape.release) * kRate);
  tone.Add(samples, note.pitch, note.loudness, 0.004, 0);
  Softener high(note.pitch * 2), low(note.pitch);
  for (float& sample : samples) {
    const double breath = high(Noise(dice));
    sample *= 1 + 0.25 * (breath - low(breath));
  }
  Swell(samples, shape);
  return samples;
}

// A sine that slides from one pitch to the other.
Samples Slide(const Note& note, std::minstd_rand&) {
  Samples samples(note.length * kRate);
  double phase = 0;
  for (std::size_t i = 0; i < samples.size(); ++i) {
    const double at = double(i) / samples.size();
    phase += kTurn * note.pitch * std::pow(note.pitchAtEnd / note.pitch, at) / kRate;
    samples[i] = note.loudness * std::sin(phase) * std::sin(M_PI * std::sqrt(at));
  }
  return samples;
}

// Air around a pitch: paper, cloth, wind. It swells fast and dies away, and may slide.
Samples Brush(const Note& note, std::minstd_rand& dice) {
  Samples samples(note.length * kRate);
  const double highest = std::max(note.pitch, note.pitchAtEnd);
  Softener first(highest), second(highest);
  double low = 0, band = 0;
  for (std::size_t i = 0; i < samples.size(); ++i) {
    const double at = double(i) / samples.size();
    const double pitch = note.pitch * std::pow(note.pitchAtEnd / note.pitch, at);
    const double step = 2 * std::sin(M_PI * std::min(pitch, kRate / 6.5) / kRate);
    low += step * band;
    band += step * (Noise(dice) - low - 0.6 * band);
    samples[i] = note.loudness * second(first(band)) * std::pow(std::sin(M_PI * std::pow(at, 0.45)), 2);
  }
  return samples;
}

}  // namespace

const Instrument* FindInstrument(const std::string& name) {
  static const std::map<std::string, Instrument> instruments = {
      {"harp", {Harp, -0.25f}},
      {"guitar", {Harp, 0.3f}},
      {"marimba", {Marimba, 0.15f}},
      {"celesta", {Celesta, 0.35f}},
      {"wood", {Wood}},
      {"bass", {Bass}},
      {"pad", {Pad, 0, true}},
      {"flute", {Flute, -0.1f}},
      {"slide", {Slide}},
      {"brush", {Brush}},
  };
  const auto found = instruments.find(name);
  return found == instruments.end() ? nullptr : &found->second;
}

}  // namespace velomir::sound
