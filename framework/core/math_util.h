#pragma once

#include <cstdint>
#include <numeric>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/random.h"

namespace velomir {

class MathUtil {
 public:
  static constexpr Vec3 AxisX{1, 0, 0}, AxisY{0, 1, 0}, AxisZ{0, 0, 1}, XYZ1{1, 1, 1};
  static constexpr Vec2 AxisX2D{1, 0}, AxisY2D{0, 1};
  static constexpr float PI = 3.1415927f, ONE_DIV_PI = 0.31830987f, EPSILON = 0.001f;
  static constexpr float COS_15 = 0.9659258f, COS_20 = 0.9396926f, COS_30 = 0.8660254f, COS_35 = 0.81915206f,
                         COS_45 = 0.70710677f, COS_60 = 0.49999997f, COS_75 = 0.25881907f;

  // Chance. Whole numbers leave out the end, real ones include it.
  static float RandomZeroOne() { return Random::Range(0.f, 1.f); }
  static int RandomRange(int begin, int end) { return Random::Range(begin, end); }
  static float RandomRange(float begin, float end) { return Random::Range(begin, end); }
  static bool RandomBool() { return RandomZeroOne() > 0.5f; }
  static bool RandomPercent(float probability) { return RandomZeroOne() <= probability; }  // of 1
  static bool RandomPercent(int probability) { return RandomRange(0, 100) <= probability; }
  static Vec2 RandomVector2();  // within the unit circle
  static Vec3 RandomVector3();  // within the unit sphere
  static int RandomIndex(int length) { return length == 0 ? -1 : RandomRange(0, length); }
  template<class T>
  static T RandomArray(const std::vector<T>& items) {
    return items.at(RandomRange(0, static_cast<int>(items.size())));
  }

  // The place of a weight, as likely as it is heavy; -1 when none is chosen.
  static int RandomWeight(const std::vector<int>& weights) { return Weigh(weights); }
  static int RandomWeight(const std::vector<float>& weights) { return Weigh(weights); }
  // The key of a weight; an empty one when none is chosen.
  template<class Key, class Weight>
  static Key RandomWeight(const std::vector<std::pair<Key, Weight>>& items) {
    std::vector<Weight> weights;
    for (const auto& item : items) weights.push_back(item.second);
    const int place = Weigh(weights);
    return place < 0 ? Key{} : items[place].first;
  }

  // In place.
  static std::vector<int>& RandomSortArray(std::vector<int>& items);
  // A copy. No item is ever put last after the first one, so the order isn't even.
  template<class T>
  static std::vector<T> RandomSortList(const std::vector<T>& items) {
    std::vector<T> sorted;
    for (const T& item : items) {
      sorted.insert(sorted.begin() + RandomRange(0, static_cast<int>(sorted.size())), item);
    }
    return sorted;
  }

  // Whole numbers from real ones, kept within their range.
  static int CeilToInt(float value);
  static int FloorToInt(float number);
  static int RoundToInt(float value);               // a half goes to the even neighbour
  static float RoundChina(float value, int digit);  // a half goes up
  static int RoundChinaToInt(float value);
  static std::int64_t CutToLong(double value);
  static int ClampMinMax(int value, int min, int max);

  static bool Approximately(float a, float b);
  static bool IsEqualFloat(float a, float b) { return std::abs(a - b) < EPSILON; }
  static bool IsEqualFloatRaw(float a, float b) { return std::abs(a - b) < 0.05f; }
  static bool IsEvenNumber(int number) { return (number & 1) == 0; }

  // With so many digits after the point; a half goes away from zero.
  static std::string ToFixed(double value, int digits);
  static std::string FloatToF1String(float value) { return ToFixed(value, 1); }

  static float AngleToRadian(float angle) { return PI * angle / 180; }
  static float RadianToAngle(float radian) { return radian * 180 / PI; }
  static float Distance(Vec2 a, Vec2 b) { return (b - a).Length(); }
  static float DistancePow(Vec3 a, Vec3 b) { return Dot(b - a, b - a); }
  // The slope of a line in degrees, from -90 to 90.
  static float GetAngle(Vec3 from, Vec3 to);
  // Between two directions in the plane, in degrees; negative when the first lies further left.
  static float GetAngleByDot(Vec3 v1, Vec3 v2);
  // The nearest of the directions +x, -x, +z and -z.
  static Vec3 ApproximateDir(Vec3 dir);
  // Gives the length that it had.
  static float Normalize(Vec3& vec);

  // A step towards a place, which ends there: where it leads, and the step itself.
  static Vec3 TryToMoveToPosWithSpeed(Vec3 dest, Vec3 cur, float speed, float time);
  static Vec3 OffsetToMoveToPosWithSpeed(Vec3 dest, Vec3 cur, float speed, float time);
  static Vec3 GetBetweenPercentPoint(Vec3 start, Vec3 end, float percent);
  static Vec3 GetBetweenDistancePoint(Vec3 start, Vec3 end, float distance);
  static float GetTime(Vec3 startPos, Vec3 endPos, float speed) {
    return (endPos - startPos).Length() / speed;
  }
  static float GetTime(float length1, float length2, float speed) {
    return std::abs(length1 - length2) / speed;
  }
  static float GetTime(float distance, float speed) { return distance / speed; }

 private:
  static float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

  template<class Weight>
  static int Weigh(const std::vector<Weight>& weights) {
    const Weight drawn = RandomRange(Weight{}, std::accumulate(weights.begin(), weights.end(), Weight{}));
    Weight total{};
    for (std::size_t i = 0; i < weights.size(); ++i) {
      total += weights[i];
      if (total > drawn) return static_cast<int>(i);
    }
    return -1;
  }
};

}  // namespace velomir
