// Plays rounds on the card table without a window, as tests/app/game does.
//   table_bench [rounds] [first seed]         tells how fast and where the time goes
//   table_bench hints [rounds] [first seed]   leads them by hints and tells how they end

#include <fmt/core.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <vector>

#include "app/game/table/table_player.h"
#include "app/session/player_game_data.h"
#include "engine/base/clock.h"
#include "sampler.h"

using namespace velomir;

namespace {

// The ways to win that are shown to players who got stuck: how many moves of cards each takes, and how often
// one is taken back at once.
struct Ways {
  std::vector<int> lengths;
  int takenBack = 0;

  void Add(const std::vector<TablePlayer::Hinted>& hints) {
    const auto isSearchedFor = std::mem_fn(&TablePlayer::Hinted::isSearchedFor);
    if (const auto moves = std::ranges::count_if(hints, isSearchedFor)) lengths.push_back(int(moves));
    for (std::size_t i = 1; i < hints.size(); ++i)
      takenBack += hints[i - 1].isSearchedFor && hints[i].TakesBack(hints[i - 1]);
  }

  void Print() {
    if (lengths.empty()) return;
    std::ranges::sort(lengths);
    fmt::print(
        "{} got stuck and could still win: {} moves of cards in the middle, {} at most; {} taken back\n",
        lengths.size(), lengths[lengths.size() / 2], lengths.back(), takenBack);
  }
};

int LeadByHints(int rounds, int first) {
  bool haveAllEnded = true;
  TablePlayer player;
  for (const GameMode mode : {GameMode::Common, GameMode::ThirCards}) {
    PlayerGameData::Instance()->gameMode = mode;
    int won = 0, hopeless = 0;
    std::vector<double> tellingTimes;
    Ways ways;
    for (int seed = first; seed < first + rounds; ++seed) {
      player.Deal(seed);
      const auto seconds = player.FollowHints();
      if (!seconds) fmt::print("seed {} doesn't end\n{}", seed, player.record);
      won += player.isWon;
      hopeless += player.isLost && player.world->saveSystem->deadEnd.IsDealLost();
      if (player.isLost) tellingTimes.push_back(*seconds);
    }
    for (int seed = first; seed < first + rounds; ++seed) {
      player.Deal(seed);
      player.PlayUntilStuck();
      if (!player.IsOver()) player.FollowHints();
      ways.Add(player.hints);
    }
    std::sort(tellingTimes.begin(), tellingTimes.end());
    const int lost = tellingTimes.size();
    haveAllEnded &= won + lost == rounds;
    fmt::print("{} at a time: {} of {} rounds won, {} told as lost, {} of these from the deal on",
               PlayerGameData::Instance()->GetDrawCount(), won, rounds, lost, hopeless);
    if (lost > 0)
      fmt::print(", {:.2f} s after the last move, {:.2f} s at most", tellingTimes[lost / 2],
                 tellingTimes.back());
    fmt::print("\n");
    ways.Print();
  }
  return haveAllEnded ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc > 1 && argv[1] == std::string_view("hints")) {
    LogUtil::SetPrinting(false);
    return LeadByHints(argc > 2 ? std::atoi(argv[2]) : 400, argc > 3 ? std::atoi(argv[3]) : 1);
  }
  const int rounds = argc > 1 ? std::atoi(argv[1]) : 100'000;
  const int first = argc > 2 ? std::atoi(argv[2]) : 1;
  LogUtil::SetPrinting(false);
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
