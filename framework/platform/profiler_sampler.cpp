/*
 * Keeps the longest time for each name in a global: the constructor notes the start, the
 * destructor compares the time since then. Samples with the same name share one entry.
 */
#include "framework/platform/profiler_sampler.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/global.h"

namespace velomir {
namespace {

struct LongestTimes {
  std::map<std::string, double> seconds;
};

}  // namespace

ProfilerSampler::ProfilerSampler(std::string name) : name_(std::move(name)), start_(Clock::Seconds()) {}

ProfilerSampler::~ProfilerSampler() {
  if (!IsUseProfilerSampler) return;
  // A new name starts at 0, so its first time is taken.
  double& longest = Globals::Get<LongestTimes>().seconds[name_];
  longest = std::max(longest, Clock::Seconds() - start_);
}

std::string ProfilerSampler::GetSlowest(int count) {
  std::vector<std::pair<double, std::string>> samples;
  for (const auto& [name, seconds] : Globals::Get<LongestTimes>().seconds)
    samples.emplace_back(seconds, name);
  // Pairs compare their first part first, hence the seconds stand before the name.
  std::ranges::sort(samples, std::greater());
  std::string lines;
  for (const auto& [seconds, name] : samples) {
    // With 3 it stops at the fourth sample; 0 gives an empty text.
    if (count-- == 0) break;
    lines += fmt::format("\n{} {:.0f} ms", name, seconds * 1000);
  }
  return lines;
}

}  // namespace velomir
