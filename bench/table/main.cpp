// Plays rounds on the card table without a window, as tests/app/game does, and tells how fast and where the
// time goes:  table_bench [rounds] [first seed]

#include <fmt/core.h>

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "app/game/table/table_player.h"
#include "engine/base/clock.h"
#include "sampler.h"

using namespace velomir;

int main(int argc, char** argv) {
  const int rounds = argc > 1 ? std::atoi(argv[1]) : 100'000;
  const int first = argc > 2 ? std::atoi(argv[2]) : 1;
  Log::SetPrinting(false);
  int won = 0, lost = 0, steps = 0;
  TablePlayer player;
  Sampler sampler;
  const double start = Clock::Seconds();
  for (int i = 0; i < rounds; ++i) {
    player.Deal(first + i);
    const std::string fault = player.PlayRound();
    if (!fault.empty()) {
      fmt::print("seed {}: {}\n{}", first + i, fault, player.record);
      return 1;
    }
    won += player.isWon;
    lost += player.isLost;
    steps += player.steps;
  }
  const double seconds = Clock::Seconds() - start;
  fmt::print("{} rounds in {:.1f} s: {:.0f} rounds and {:.0f} steps a second\n", rounds, seconds,
             rounds / seconds, steps / seconds);
  fmt::print("{} won, {} lost, {} not ended after {} steps\n", won, lost, rounds - won - lost,
             TablePlayer::kMostSteps);
  const auto shares = sampler.Stop([](const std::string& type) {
    return type.ends_with("System") || type == "DeadEnd" || type == "World" || type == "Tween" ||
           type == "TablePlayer" || type == "SceneObject";
  });
  std::vector<std::pair<double, std::string>> sorted;
  for (const auto& [type, share] : shares) sorted.push_back({share, type});
  std::sort(sorted.rbegin(), sorted.rend());
  for (const auto& [share, type] : sorted) fmt::print("{:5.1f} %  {}\n", share * 100, type);
  return 0;
}
