#pragma once

#include <functional>

namespace velomir {

// Runs what other threads hand to the main thread until the condition holds. False when that takes too long.
bool RunUntil(const std::function<bool()>& condition);

}  // namespace velomir
