#pragma once

#include <cstdint>
#include <ctime>

namespace velomir::server {

constexpr int64_t kDaySeconds = 86400;

// How long phones lose their connection or lie in a drawer, and still send what they have kept. Who plays
// once in each month can be away for so long.
constexpr int64_t kLongestAwayDays = 62;
// For so many days before today something may still be claimed, wherever the player lives.
constexpr int64_t kClaimedDays = kLongestAwayDays + 2;

// The server's time in Unix seconds. A test may move it.
struct Clock {
  int64_t shift = 0;
  int64_t dayBegins = 0;  // seconds from midnight in UTC

  int64_t Now() const { return std::time(nullptr) + shift; }
  int64_t Day() const { return DayOf(Now()); }
  int64_t DayOf(int64_t time) const { return (time - dayBegins) / kDaySeconds; }
  int64_t StartOf(int64_t day) const { return day * kDaySeconds + dayBegins; }
};

}  // namespace velomir::server
