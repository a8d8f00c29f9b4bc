// Plays rounds on the card table with all that they offer for videos, without a window, and tells what was
// offered:  offer_bench [rounds] [first seed]

#include <fmt/core.h>

#include <cstdlib>

#include "app/game/props/offered_rounds.h"
#include "engine/base/clock.h"

using namespace velomir;

int main(int argc, char** argv) {
  struct Rounds : OfferedRounds {
    void TestBody() override {}
  };
  const int rounds = argc > 1 ? std::atoi(argv[1]) : 10'000;
  const int first = argc > 2 ? std::atoi(argv[2]) : 1;
  LogUtil::SetPrinting(false);
  const double start = Clock::Seconds();
  for (const char* videos : {"watched", "closed", "missing"}) {
    Rounds player;
    for (int i = 0; i < rounds / 3; ++i) {
      const std::string fault = player.PlayRound(first + i, videos);
      if (fault.empty()) continue;
      fmt::print("seed {}, videos {}: {}\n{}", first + i, videos, fault, player.player.record);
      return 1;
    }
    fmt::print("{} rounds, videos {}:", rounds / 3, videos);
    for (const auto& [screen, count] : player.offers) fmt::print("  {} {}", screen, count);
    fmt::print("\n");
  }
  fmt::print("{:.1f} s\n", Clock::Seconds() - start);
  return 0;
}
