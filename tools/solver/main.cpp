// Proves that deals can be won, and finds deals for a player's first rounds.

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "app/game/table/deck.h"
#include "app/game/table/solver.h"
#include "player.h"

namespace velomir {
namespace {

constexpr int kManyPositions = 3'000'000;
constexpr int kDraws[] = {1, 3};

// Stops at the first way of drawing that fails. An undecided search counts as not winnable.
bool CanBeWon(const Deck& deck, int positions) {
  return std::all_of(std::begin(kDraws), std::end(kDraws), [&](int draw) {
    return Solver(Layout::Deal(deck, draw)).Step(positions) == Solver::Answer::CanBeWon;
  });
}

// A sheet names the cards from 1, the last one of the deck first.
std::string Written(const Deck& deck) {
  std::string text;
  // A deck holds the cards as 0 to 51, so card 0 in the last place is written first, as "1".
  for (int i = 51; i >= 0; --i) text += fmt::format("{}{}", deck[i] + 1, i > 0 ? ";" : "");
  return text;
}

// Undoes Written: turns the order round and counts from 0 again.
Deck ReadDeck(const std::string& text) {
  std::vector<int> numbers;
  std::istringstream stream(text);
  for (std::string number; std::getline(stream, number, ';');) numbers.push_back(std::atoi(number.c_str()));
  std::vector<int> sorted = numbers;
  std::sort(sorted.begin(), sorted.end());
  for (int i = 0; i < 52; ++i) {
    // Sorted, the numbers must be exactly 1 to 52, which rules out gaps and duplicates, and also
    // words, as atoi makes them 0. The size is tested first, so that sorted[i] exists.
    if (sorted.size() != 52 || sorted[i] != i + 1) throw std::runtime_error("not the 52 cards of a deck");
  }
  Deck deck;
  std::copy(numbers.rbegin(), numbers.rend(), deck.begin());
  std::transform(deck.begin(), deck.end(), deck.begin(), [](CardId number) { return number - 1; });
  return deck;
}

// Each fixed deal has to be winnable in every way of playing.
int Prove(const char* path) {
  std::ifstream file(path);
  std::string line;
  // The first line holds the names of the columns.
  std::getline(file, line);
  int proved = 0, failed = 0;
  while (std::getline(file, line)) {
    const auto comma = line.find(',');
    if (comma == std::string::npos) continue;
    // Takes the second column. Without a second comma the length is huge, and substr takes the
    // rest of the line.
    const Deck deck = ReadDeck(line.substr(comma + 1, line.find(',', comma + 1) - comma - 1));
    if (CanBeWon(deck, kManyPositions)) {
      ++proved;
    } else {
      ++failed;
      fmt::print("deal {}: no way to win it was found\n", line.substr(0, comma));
    }
  }
  fmt::print("{} fixed deals can be won with one card at a time and with three, {} can't\n", proved, failed);
  // A sheet without a single deal counts as a failure too.
  return proved > 0 && failed == 0 ? 0 : 1;
}

struct Candidate {
  Deck deck;
  CasualPlay play;
};

std::vector<Candidate> FindCandidates(int count) {
  // The fixed seed gives the same random numbers in every run.
  std::mt19937 dice(1);
  std::vector<Candidate> found;
  while (int(found.size()) < count) {
    const Deck deck = ShuffledDeck(dice);
    const CasualPlay play = PlayCasually(Layout::Deal(deck, 1), 300, dice);
    // The casual result is tested first, so that the solver is spared the deals that are won too
    // rarely.
    if (play.wins > 0.4 && CanBeWon(deck, 100'000)) found.push_back({deck, play});
  }
  return found;
}

// From deals that everybody wins, and soon, to deals that are lost as often as won.
int Make(int count) {
  // Ten candidates for each deal wanted, so there is a choice, and left can't run empty although
  // each round takes one out.
  std::vector<Candidate> left = FindCandidates(count * 10);
  fmt::print("id,cards,note\n");
  for (int i = 0; i < count; ++i) {
    // The wanted share of wins falls slowly at first, then faster: with 100 deals it is 1 for the
    // first, about 0.82 at i = 50 and about 0.51 for the last.
    const double wins = 1 - 0.5 * std::pow(double(i) / count, 1.5);
    const auto distance = [&](const Candidate& deal) {
      return std::abs(deal.play.wins - wins) + deal.play.moves / 2000;
    };
    const auto deal = std::min_element(left.begin(), left.end(), [&](const Candidate& a, const Candidate& b) {
      return distance(a) < distance(b);
    });
    fmt::print("{},{},without a plan {:.0f} % of the rounds are won\n", i + 1, Written(deal->deck),
               deal->play.wins * 100);
    // Keeps a candidate from being chosen twice. It comes after the printing, because erase makes
    // the iterator invalid.
    left.erase(deal);
  }
  return 0;
}

int Measure(int count) {
  for (const int draw : kDraws) {
    // Starting anew for each way of drawing deals the same decks to both, so that their shares can
    // be compared.
    std::mt19937 dice(1);
    int won = 0, lost = 0;
    for (int i = 0; i < count; ++i) {
      const Solver::Answer answer = Solver(Layout::Deal(ShuffledDeck(dice), draw)).Step(kManyPositions);
      won += answer == Solver::Answer::CanBeWon;
      // Counted apart from won, because a search can also end without an answer.
      lost += answer == Solver::Answer::Lost;
    }
    const double percent = 100.0 / count;
    fmt::print(
        "{} at a time: {:.1f} % of {} random deals can be won, {:.1f} % can't, the rest is undecided\n", draw,
        won * percent, count, lost * percent);
  }
  return 0;
}

int Run(int count, char** arguments) {
  // Without exactly two words after the program's name the task stays empty, and the usage is
  // shown.
  const std::string_view task = count == 3 ? arguments[1] : "";
  if (task == "prove") return Prove(arguments[2]);
  if (task == "make") return Make(std::atoi(arguments[2]));
  if (task == "measure") return Measure(std::atoi(arguments[2]));
  fmt::print(stderr,
             "solver prove FILE      whether each deal of a sheet can be won\n"
             "solver make COUNT      a sheet of deals for a player's first rounds, the easiest first\n"
             "solver measure COUNT   how many random deals can be won\n");
  // Tells a wrong call apart from Prove's 1 for a sheet that failed.
  return 2;
}

}  // namespace
}  // namespace velomir

int main(int count, char** arguments) {
  return velomir::Run(count, arguments);
}
