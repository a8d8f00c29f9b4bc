#pragma once

#include <deque>

#include "app/game/base_system.h"
#include "app/game/map_entity.h"

namespace velomir {

// A move that could be made.
struct HintInformation {
  Ref<CardEntity> card;
  Ref<MapEntity> destParent;
};

// Shows what could be played, and moves cards by magic.
class HintSystem : public BaseSystem {
 public:
  explicit HintSystem(GamePlayWorld& world) : BaseSystem(world) {}

  // The next possible move, one after the other, or a move of the magic wand.
  void RequestHint(HintType type);
  // After every change of the table.
  void ClearHints() { hints_.clear(); }
  // Puts back what a hint is showing.
  void StopHint();

  // All moves that the cards allow, useful ones first.
  std::deque<HintInformation> BuildHints(HintType type) const;

 private:
  void PlayHint(const HintInformation& hint);
  void HighlightStock();
  void TipNoHint();
  void PlayMagic(const HintInformation& hint);
  void OpenMagicCard();
  void MoveMagicCard();
  void EndMagic(MapType from);

  std::deque<HintInformation> hints_;
  Ref<MapEntity> shown_;  // whose cards seem to be elsewhere
  Ref<Tween> end_;
  HintInformation magic_;
};

}  // namespace velomir
