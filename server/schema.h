#pragma once

#include <array>

namespace velomir::server {

// The database's shape, step by step: a change is a new step at the end, never an edit of an old one.
extern const std::array<const char*, 13> schemaSteps;

}  // namespace velomir::server
