#pragma once

#include <cstdint>

namespace velomir {

// When tests begin, whatever the day and the hour: 5 March 2026, a Thursday, in Greenwich.
constexpr std::int64_t kNoon = 1'772'712'000;

}  // namespace velomir
