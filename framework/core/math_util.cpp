#include "framework/core/math_util.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

namespace velomir {
namespace {

// A number that doesn't fit would be undefined.
template<class T>
T Cut(double value) {
  using Limits = std::numeric_limits<T>;
  if (!(value > static_cast<double>(Limits::min()))) return std::isnan(value) ? 0 : Limits::min();
  return value < static_cast<double>(Limits::max()) ? static_cast<T>(value) : Limits::max();
}

Vec3 Unit(Vec3 v) {
  MathUtil::Normalize(v);
  return v;
}

}  // namespace

Vec2 MathUtil::RandomVector2() {
  const float angle = RandomRange(0.f, 2 * kPi), radius = std::sqrt(RandomZeroOne());
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

Vec3 MathUtil::RandomVector3() {
  const float angle = RandomRange(0.f, 2 * kPi), height = RandomRange(-1.f, 1.f);
  const float radius = std::cbrt(RandomZeroOne()), width = std::sqrt(1 - height * height);
  return Vec3(width * std::cos(angle), width * std::sin(angle), height) * radius;
}

std::vector<int>& MathUtil::RandomSortArray(std::vector<int>& items) {
  for (int& item : items) std::swap(item, items[RandomRange(0, static_cast<int>(items.size()))]);
  return items;
}

int MathUtil::CeilToInt(float value) {
  return Cut<int>(std::ceil(value));
}
int MathUtil::FloorToInt(float number) {
  return Cut<int>(std::floor(number));
}
int MathUtil::RoundToInt(float value) {
  return Cut<int>(std::nearbyint(value));
}
int MathUtil::RoundChinaToInt(float value) {
  return Cut<int>(RoundChina(value, 0));
}
std::int64_t MathUtil::CutToLong(double value) {
  return Cut<std::int64_t>(value);
}

float MathUtil::RoundChina(float value, int digit) {
  const float power = std::pow(10.f, static_cast<float>(digit));
  return std::floor(value * power + 0.5f) / power;
}

int MathUtil::ClampMinMax(int value, int min, int max) {
  return value < min ? min : std::min(value, max);
}

bool MathUtil::Approximately(float a, float b) {
  const float near = 1e-6f * std::max(std::abs(a), std::abs(b));
  return std::abs(b - a) < std::max(near, 8 * std::numeric_limits<float>::denorm_min());
}

std::string MathUtil::ToFixed(double value, int digits) {
  const double power = std::pow(10, digits);
  const double rounded = std::round(value * power) / power;
  return fmt::format("{:.{}f}", std::isfinite(rounded) ? rounded : value, digits);
}

float MathUtil::GetAngle(Vec3 from, Vec3 to) {
  return RadianToAngle(std::atan((to.y - from.y) / (to.x - from.x)));
}

float MathUtil::GetAngleByDot(Vec3 v1, Vec3 v2) {
  const float cosine = Dot(v1, v2) / (v1.XY().Length() * v2.XY().Length());
  const float angle = RadianToAngle(std::acos(std::clamp(cosine, -1.f, 1.f)));
  return v1.x < v2.x ? -angle : angle;
}

Vec3 MathUtil::ApproximateDir(Vec3 dir) {
  if (std::abs(dir.x) > std::abs(dir.z)) return {dir.x > 0 ? 1.f : -1.f, 0, 0};
  return {0, 0, dir.z > 0 ? 1.f : -1.f};
}

float MathUtil::Normalize(Vec3& vec) {
  const float length = vec.Length();
  if (length > 0) vec = vec * (1 / length);
  return length;
}

Vec3 MathUtil::TryToMoveToPosWithSpeed(Vec3 dest, Vec3 cur, float speed, float time) {
  const Vec3 way = dest - cur;
  return way.Length() > speed * time ? cur + Unit(way) * (speed * time) : dest;
}

Vec3 MathUtil::OffsetToMoveToPosWithSpeed(Vec3 dest, Vec3 cur, float speed, float time) {
  return TryToMoveToPosWithSpeed(dest, cur, speed, time) - cur;
}

Vec3 MathUtil::GetBetweenPercentPoint(Vec3 start, Vec3 end, float percent) {
  return start + (end - start) * percent;
}

Vec3 MathUtil::GetBetweenDistancePoint(Vec3 start, Vec3 end, float distance) {
  return start + Unit(end - start) * distance;
}

}  // namespace velomir
