/*
 * Samples made-up durations and checks how the profiler ranks them.
 */
#include "framework/platform/profiler_sampler.h"

#include <gtest/gtest.h>

#include "engine/base/clock.h"

namespace velomir {
namespace {

void Take(const char* name, double seconds) {
  const ProfilerSampler sample(name);
  Clock::Advance(seconds);
}

TEST(ProfilerSampler, TellsWhatTookLongest) {
  if (!ProfilerSampler::IsUseProfilerSampler) GTEST_SKIP() << "not in a release build";
  // With real time stopped, a sample lasts exactly what Take() advances.
  Clock::HoldStill();
  for (const double seconds : {0.02, 0.05, 0.01}) Take("Open", seconds);
  Take("Read", 0.03);
  Take("Draw", 0.002);
  // Open counts with its longest sample, 50 ms, not its sum of 80.
  EXPECT_EQ(ProfilerSampler::GetSlowest(2), "\nOpen 50 ms\nRead 30 ms");
  Clock::Release();
}

}  // namespace
}  // namespace velomir
