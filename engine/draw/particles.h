#pragma once

#include <limits>
#include <vector>

#include "engine/draw/painter.h"

namespace velomir {

// How small pictures are born, fly and fade. Lengths are pixels of the design, angles degrees, clockwise.
struct ParticleStyle {
  std::vector<Picture> pictures;
  std::vector<Color> colors{Color{}};
  int count = 20;
  float duration = 1;      // in which they are born
  bool isAtOnce = false;   // all at its start, as in a burst
  bool isEndless = false;  // more of them in each further duration
  Rect birthplace;         // around the place of the whole; y down
  float life = 1;          // seconds
  float speed = 0;
  float heading = 0, spread = 360;  // from the top; how far they part from it
  Vec2 pull;                        // what changes their speed in a second; y down
  float spin = 0;                   // in a second, either way
  float tumble = 0;                 // turns in a second that show them from the side, as coins do
  float sizeAtStart = 1, sizeAtEnd = 1;
  float variety = 0.4f;  // by which part life, speed and size differ
  Blend blend = Blend::Normal;

  // Flies apart and sinks.
  static ParticleStyle Burst(const Picture& picture);
  // Falls through an area without end.
  static ParticleStyle Rain(const Picture& picture, Vec2 area);
};

// Particles follow from the time alone, so that thousands cost nothing while nobody sees them.
class Particles {
 public:
  explicit Particles(ParticleStyle style) : style_(std::move(style)) {}

  // From the beginning.
  void Play();
  // No more are born; those that live fly on.
  void Stop() { end_ = time_; }
  void Update(float seconds) { time_ += seconds; }
  bool IsOver() const;
  void Draw(Painter& painter, const Affine& place, Color tint = {}) const;

 private:
  int CountBornBefore(float time) const;
  void DrawOne(Painter& painter, const Affine& place, Color tint, int number) const;

  ParticleStyle style_;
  float time_ = 0;
  float end_ = std::numeric_limits<float>::infinity();
};

}  // namespace velomir
