#include "server/budget.h"

#include <algorithm>

namespace velomir::server {

void Budget::Spend(const std::string& who, Clock::duration work, Clock::time_point now) {
  Clock::time_point& level = level_[who];
  const auto price = std::chrono::duration_cast<Clock::duration>(work / share_);
  level = std::min(std::max(level, now) + price, now + longestAhead_);
  if (level_.size() <= mostKept_) return;
  std::erase_if(level_, [&](const auto& one) { return one.second <= now; });
  mostKept_ = std::max<size_t>(1000, 2 * level_.size());
}

Budget::Clock::duration Budget::GetAhead(const std::string& who, Clock::time_point now) const {
  const auto level = level_.find(who);
  return level == level_.end() ? Clock::duration::zero()
                               : std::max(level->second - now, Clock::duration::zero());
}

}  // namespace velomir::server
