#pragma once

#include <vector>

namespace velomir::server {

// The database's shape, step by step: a change is a new step at the end, never an edit of an old one.
extern const std::vector<const char*> kSchemaSteps;

}  // namespace velomir::server
