#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "app/game/table/base_system.h"
#include "app/game/table/dead_end.h"
#include "app/game/table/game_play_define.h"
#include "engine/base/log.h"
#include "framework/core/app_const.h"

namespace velomir {

// Where a card lay and how.
struct SaveCardModel {
  std::int8_t cardID;
  std::int8_t map;  // index in the world's `maps`
  bool isFront;
  bool operator==(const SaveCardModel&) const = default;
};

// The whole table before a step, pile by pile and from below, with the round's figures.
struct SaveStepModel {
  std::array<SaveCardModel, FightConst::CARDS_IN_DECK> cards;
  int moves = 0;
  int score = 0;
  std::map<int, int> stakes;
  bool isWand = false;  // it was the magic wand's step
  bool operator==(const SaveStepModel&) const = default;
};

// Remembers the steps of the round for the undo, starts rounds and decides how they end.
class SaveSystem : public BaseSystem {
 public:
  explicit SaveSystem(GamePlayWorld& world) : BaseSystem(world), deadEnd(world) {}

  // Writes what the player does to the log of development builds. These lines are a round that can be played
  // again; they tell all cards, so nobody else gets them.
  template<class... Args>
  static void Note(fmt::format_string<Args...> text, Args&&... args) {
    if constexpr (AppConst::IsDevelopmentBuild) {
      LogUtil::Log("[Round]{}", fmt::format(text, std::forward<Args>(args)...));
    }
  }

  // The table as it is.
  SaveStepModel TakeModel() const;
  void SaveStep(bool isWand = false);
  int GetStepCount() const { return static_cast<int>(steps_.size()); }
  SaveStepModel PopStep();
  // The table as it was dealt; none once a wand has changed it, since undos also lead back to tables between.
  std::optional<SaveStepModel> GetDeal() const;

  // Brings all cards back, shuffles, and deals in sight of the player.
  void StartRound();
  // When a step is over and nothing moves any more: the next one may come, unless the round is lost.
  void EndStep();
  // In every frame: deals, or ends the round, once nothing lies over the table.
  void GoOn();
  // A round is won as soon as no card of a column lies face down; the rest goes to the foundations by itself,
  // once nothing lies over the table.
  bool CheckWin();
  void CollectAndWin();
  // The player leaves: what a won round still brings in is there at once.
  void FinishCollecting();
  void DeclareLoss();

  DeadEnd deadEnd;

 private:
  void DealRound();
  void OnDealt();
  void Collect();
  void DeclareWin();

  std::vector<SaveStepModel> steps_;
  bool isDealDue_ = false, isCollectingDue_ = false;
  float seenTime_ = 0;  // since something lay over the table
};

}  // namespace velomir
