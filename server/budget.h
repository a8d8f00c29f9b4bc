#pragma once

#include <chrono>
#include <string>
#include <unordered_map>

namespace velomir::server {

// What everybody has taken of the server's time lately. Each has a share of it. Whoever takes more is ahead
// of it, and the longer they are, the later their turn comes. Nobody pays for longer than the longest time,
// whatever they did.
class Budget {
 public:
  using Clock = std::chrono::steady_clock;

  explicit Budget(double share, Clock::duration longestAhead = std::chrono::seconds(20))
      : share_(share), longestAhead_(longestAhead) {}

  void Spend(const std::string& who, Clock::duration work, Clock::time_point now = Clock::now());
  // After how long somebody would be within their share again; zero for most.
  Clock::duration GetAhead(const std::string& who, Clock::time_point now = Clock::now()) const;

 private:
  const double share_;
  const Clock::duration longestAhead_;
  std::unordered_map<std::string, Clock::time_point> level_;  // when each is within their share again
  size_t mostKept_ = 1000;
};

}  // namespace velomir::server
