#pragma once

#include <cstdint>
#include <random>
#include <vector>

#include "app/game/table/layout.h"

namespace velomir {

// Searches for a way to win a round, a few positions at a time. It never calls a round lost that can be won.
class Solver {
 public:
  enum class Answer { Undecided, CanBeWon, Lost };

  explicit Solver(const Layout& start);

  // Looks at that many more positions at most.
  Answer Step(int positions);
  const Layout& GetStart() const { return start_; }
  // A short way to win, once the answer is CanBeWon.
  std::vector<Move> Solution() const;

 private:
  static constexpr int kNoCard = 52;

  // Hashes of the positions met so far.
  class Seen {
   public:
    // False when it was there already.
    bool Add(std::uint64_t hash);
    void Clear();
    std::size_t Size() const { return size_; }

   private:
    std::vector<std::uint64_t> slots_ = std::vector<std::uint64_t>(1024);
    std::size_t size_ = 0;
  };

  struct Candidate {
    Move move;
    std::uint8_t prepared = kNoCard;
    std::int8_t worth = 0;
  };
  struct Node {
    Layout layout;
    Move move;
    // A move that helps only by making this card free is followed at once by one that uses it: any other
    // order leads to the same places later.
    std::uint8_t prepared;
    std::size_t firstCandidate;
  };

  void Enter(const Layout& layout, Move move, std::uint8_t prepared);
  void Expand();
  void Restart();
  bool AddSafeMove(const Layout& layout);
  void AddColumnMoves(const Layout& layout, std::uint8_t from);
  void AddTalonMoves(const Layout& layout);
  void AddFoundationMoves(const Layout& layout);
  template<class Visit>
  void ForEachTarget(const Layout& layout, CardId card, Visit visit) const;
  void Add(Move move, int worth, std::uint8_t prepared = kNoCard);

  Layout start_;
  std::vector<Node> path_;
  std::vector<Candidate> candidates_;
  Seen seen_;
  CardSet accepted_ = 0;  // by the columns
  // A search that got lost among hopeless positions starts again and tries the moves in another order.
  std::size_t limit_ = 1000;
  bool isShuffled_ = false;
  std::minstd_rand dice_;
  Answer answer_ = Answer::Undecided;
};

}  // namespace velomir
