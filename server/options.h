#pragma once

#include <cstdint>
#include <string>

namespace velomir::server {

struct Options {
  uint16_t port = 8100;  // 0: any free one
  std::string database = "data/server.db";
  std::string assets;
  int64_t clockShift = 0;  // seconds
  // Instead of running a server, tells it how an order stands.
  int64_t order = 0;
  std::string status, reason;
};

// Reads the command line; throws on what it can't understand. False when only help was asked for.
bool ReadOptions(int count, char** texts, Options& options);

}  // namespace velomir::server
