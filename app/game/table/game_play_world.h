#pragma once

#include "app/game/table/stock_entity.h"

namespace velomir {

struct DisplayEvent;
class AnimateSystem;
class EntitySystem;
class FindWaySystem;
class HintSystem;
class InputSystem;
class RewardCovers;
class SaveSystem;
class SceneObjectSystem;
class ShuffleSystem;
class TableEffects;
class UISystem;
class UndoSystem;

// The card table: its cards, its piles, and the systems that act on them. It is a component of the object
// "[GamePlay]" and deals its first round when it starts.
class GamePlayWorld : public Component {
 public:
  // The table, or none while there is none.
  static GamePlayWorld* Get();
  // Makes it unless it is there.
  static GamePlayWorld& Create();
  // Nobody plays now.
  static bool IsCovered();
  // Spreads the cards of the foundations over the table. For tools; the next move puts them back.
  static void ShuffleCards();

  GamePlayWorld();
  GamePlayWorld(const GamePlayWorld&) = delete;
  ~GamePlayWorld() override;

  std::vector<Ref<CardEntity>> cardList;  // by their ids
  Ref<StockEntity> stock;
  Ref<StockWasterEntity> stockWaster;
  std::vector<Ref<FoundationEntity>> foundations;
  std::vector<Ref<DisplayEntity>> displays;
  // All 13, in the order above.
  std::vector<Ref<MapEntity>> maps;

  const Owned<EntitySystem> entitySystem;
  const Owned<SceneObjectSystem> sceneObjectSystem;
  const Owned<ShuffleSystem> shuffleSystem;
  const Owned<InputSystem> inputSystem;
  const Owned<AnimateSystem> animateSystem;
  const Owned<FindWaySystem> findWaySystem;
  const Owned<UndoSystem> undoSystem;
  const Owned<SaveSystem> saveSystem;
  const Owned<HintSystem> hintSystem;
  const Owned<UISystem> uiSystem;
  const Owned<TableEffects> effects;
  const Owned<RewardCovers> covers;

  RoundType GetRoundType() const { return round_; }
  void SetRoundType(RoundType round);
  // A new player who does nothing for a while from now on gets a hint.
  void AwaitAutoHint();
  // Nothing moves but what a hint shows, and no card is in the player's hand: the next step may begin.
  bool IsIdle() const;
  // Ends what needn't be waited for, a hint or a flight, so that the player's next step can begin. False when
  // it can't begin yet.
  bool MakeReady();

  void OnCreated() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  void StepAutoHint();
  // For developers: Space wins the round, L loses it, A sends a gift box.
  void OnKey(const DisplayEvent& event);

  RoundType round_ = RoundType::Deal;
  // Helps new players who are stuck. Below 0 it isn't waiting.
  float autoHintWaitTime_ = -1;
};

}  // namespace velomir
