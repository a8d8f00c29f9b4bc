/*
 * Draws particles from their numbers and the time alone, keeping no state for single ones. Draw
 * calls CountBornBefore twice to find the range of numbers that may be alive, and DrawOne works
 * out birth, path, turn, size and colour for each of them. Chance gives a particle the same values
 * in every frame, which keeps its flight steady.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>

namespace velomir {
namespace {

// From 0 to 1, always the same for the same particle and use.
float Chance(int number, std::uint32_t use) {
  // The use keeps a particle's traits apart: two traits with the same use would vary together.
  std::uint32_t mixed = static_cast<std::uint32_t>(number) * 0x9e3779b9u + use * 0x85ebca6bu;
  mixed = (mixed ^ mixed >> 15) * 0x2c1b3c6du;
  mixed = (mixed ^ mixed >> 12) * 0x297a2d39u;
  // The 24 bits that remain fit a float exactly, so the result stays below 1.
  return static_cast<float>((mixed ^ mixed >> 15) >> 8) / (1 << 24);
}

}  // namespace

ParticleStyle ParticleStyle::Burst(const Picture& picture) {
  return {.pictures = {picture},
          .isAtOnce = true,
          .life = 0.7f,
          .speed = 220,
          .pull = {0, 300},
          .spin = 200,
          .sizeAtEnd = 0.5f};
}

ParticleStyle ParticleStyle::Rain(const Picture& picture, Vec2 area) {
  constexpr float kSpeed = 400;
  // Born along the top edge, with just enough life to cross the height at the plain speed: 800
  // pixels take 2 seconds.
  return {.pictures = {picture},
          .isEndless = true,
          .birthplace = {-area.x / 2, -area.y / 2, area.x, 0},
          .life = area.y / kSpeed,
          .speed = kSpeed,
          .heading = 180,
          .spread = 0,
          .spin = 90,
          .variety = 0.2f};
}

void Particles::Play() {
  time_ = 0;
  end_ = std::numeric_limits<float>::infinity();
}

int Particles::CountBornBefore(float time) const {
  if (time < 0) return 0;
  const float rounds = time / style_.duration;
  // The 1 added counts the particle or round born at time 0. With 20 in 1 second, time 0.12 gives
  // 2 + 1 = 3: those born at 0, 0.05 and 0.1.
  const int born = style_.isAtOnce ? (static_cast<int>(rounds) + 1) * style_.count
                                   : static_cast<int>(rounds * style_.count) + 1;
  return style_.isEndless ? born : std::min(born, style_.count);
}

bool Particles::IsOver() const {
  // An endless style has an infinite end until Stop is called, so it isn't over before that.
  const float end = style_.isEndless ? end_ : std::min(end_, style_.duration);
  return time_ >= end + style_.life * (1 + style_.variety);
}

void Particles::Draw(Painter& painter, const Affine& place, Color tint) const {
  const int last = CountBornBefore(std::min(time_, end_));
  // Skips those that even the longest life can't have kept. With 20 a second without end, a life
  // of 1 and a variety of 0.5, time 5 draws numbers 71 to 100.
  const int first = CountBornBefore(time_ - style_.life * (1 + style_.variety));
  for (int number = first; number < last; ++number) DrawOne(painter, place, tint, number);
}

void Particles::DrawOne(Painter& painter, const Affine& place, Color tint, int number) const {
  const auto vary = [&](float value, int use) {
    return value * (1 + style_.variety * (2 * Chance(number, use) - 1));
  };
  // The whole-number division gives the round: with 20 at once, number 45 is born at the start of
  // round 2.
  const float birth = style_.isAtOnce ? static_cast<float>(number / style_.count) * style_.duration
                                      : style_.duration * static_cast<float>(number) / style_.count;
  const float age = time_ - birth, part = age / vary(style_.life, 1);
  // Without pictures the remainder further down would divide by zero.
  if (part < 0 || part >= 1 || style_.pictures.empty()) return;

  const float heading = (style_.heading + style_.spread * (Chance(number, 2) - 0.5f)) * kPi / 180;
  const float way = vary(style_.speed, 3) * age;
  const Rect& from = style_.birthplace;
  // Heading 0 leads up and y points down, so the cosine is subtracted.
  const Vec2 point{
      from.x + from.w * Chance(number, 4) + std::sin(heading) * way + style_.pull.x * age * age / 2,
      from.y + from.h * Chance(number, 5) - std::cos(heading) * way + style_.pull.y * age * age / 2};
  const float turn = style_.spin * age * (2 * Chance(number, 6) - 1) * kPi / 180;
  const float size = vary(Lerp(style_.sizeAtStart, style_.sizeAtEnd, part), 7);
  const float c = std::cos(turn) * size, s = std::sin(turn) * size;

  // A negative width shows the picture mirrored, as if from behind.
  const float width =
      style_.tumble > 0 ? std::cos(2 * kPi * (vary(style_.tumble, 8) * age + Chance(number, 9))) : 1;

  const Picture& picture = style_.pictures[number % style_.pictures.size()];
  Color color = style_.colors[number % style_.colors.size()] * tint;
  // Comes quickly and goes slowly.
  color.a *= std::min(1.f, part * 10) * (1 - part * part);
  // Read from the right: the picture's centre moves to the origin, so that it turns and shrinks
  // around its middle, and then it goes to its point.
  painter.DrawPicture(picture,
                      place * Affine{c * width, s * width, -s, c, point.x, point.y} *
                          Affine{1, 0, 0, 1, -picture.size.x / 2, -picture.size.y / 2},
                      color, style_.blend);
}

}  // namespace velomir
