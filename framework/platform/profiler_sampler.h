#pragma once

#include <string>

#include "framework/core/app_const.h"

namespace velomir {

// Measures the piece of code that it stands in, for developers: the console tells what took longest.
//   const ProfilerSampler sample("Open " + uiName);
class ProfilerSampler {
 public:
  static constexpr bool IsUseProfilerSampler = AppConst::IsDevelopmentBuild;

  explicit ProfilerSampler(std::string name);
  ProfilerSampler(const ProfilerSampler&) = delete;
  ~ProfilerSampler();

  // The slowest pieces so far, one a line, each with its longest time. Main thread only, as the samples.
  static std::string GetSlowest(int count = 3);

 private:
  const std::string name_;
  const double start_;
};

}  // namespace velomir
