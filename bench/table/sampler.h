#pragma once

#include <map>
#include <string>

// Finds out where the time goes: a thousand times a second it looks at which functions are running. One at a
// time.
class Sampler {
 public:
  Sampler();
  // Stops. Shares of the time by the innermost class on each stack that `isWanted` accepts.
  std::map<std::string, double> Stop(bool (*isWanted)(const std::string& type));
};
