#pragma once

#include <cstddef>
#include <vector>

namespace velomir::server {

// The database's shape. Once a server has players, a change is a new step at the end, never an edit of an old
// one.
extern const std::vector<const char*> kSchemaSteps;
// The version that the first step makes. Whatever is older was made before anybody had players.
constexpr std::size_t kFirstVersion = 20;

}  // namespace velomir::server
