#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

// The server works one message after the other: a dear one stops the game for everybody. So what a message
// may make it do is bounded by what honest games send, and is counted before it is done. Whoever sends many
// waits for the others: see budget.h. What may stay of it is the matter of newcomers.h.

namespace velomir::server {

struct Most {
  // In a message
  static constexpr size_t bytes = 1 << 17, bytesOfLogin = 1 << 14;
  static constexpr int values = 6000;  // the longest record has eleven bytes for each
  static constexpr int depth = 8;      // seven in what was claimed for tasks
  static constexpr size_t listed = 500;
  static constexpr size_t text = 4096, line = 200, op = 64;  // bytes

  // Kept for a player
  static constexpr size_t record = 1 << 16;  // bytes
  static constexpr size_t preferences = 500;
  static constexpr size_t promises = 300;  // the longest record has room for 260
  static constexpr int64_t counted = 100;  // names of statistics, or of counters; games have some thirty
  static constexpr int64_t reminders = 20;
  static constexpr int64_t phones = 10;  // that began as guests and may ask for their answers again

  // Left behind by others, and looked after with each message
  static constexpr int64_t lateOrders = 20, idleFriends = 20;
};

// Whether a message has more values or levels: trees take time for each of them, wherever they are copied.
bool IsTooLarge(std::string_view message);

// Refuses what would be more.
void CheckRoom(int64_t count, int64_t most);

}  // namespace velomir::server
