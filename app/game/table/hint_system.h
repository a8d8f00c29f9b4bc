#pragma once

#include <deque>

#include "app/game/table/base_system.h"
#include "app/game/table/layout.h"
#include "app/game/table/map_entity.h"

namespace velomir {

// A move that could be made; none without a card.
struct HintInformation {
  Ref<CardEntity> card;
  Ref<MapEntity> destParent;
  // It brings something about: a card is turned up or leaves the stock, or a column becomes free.
  bool isUseful = true;
};

// Shows what could be played, and moves cards by magic.
class HintSystem : public BaseSystem {
 public:
  explicit HintSystem(GamePlayWorld& world) : BaseSystem(world) {}

  // The next useful move, one after the other, or a move of the magic wand. Where none lies open it is the
  // next move of a way to win, if one is found soon.
  void RequestHint(HintType type);
  // In every frame.
  void PlayAwaited();
  // The move that is being shown, if it moves this card. None without a card.
  HintInformation GetShown(const CardEntity& card) const;
  // After every change of the table.
  void ClearHints();
  // Puts back what a hint is showing.
  void StopHint();
  // Forgets everything, a move of the wand included.
  void Reset();

  // The moves that the cards allow, useful ones first: those that can be made now, all that are possible with
  // the cards of the stock, or those of the wand.
  std::deque<HintInformation> BuildHints(HintType type) const;

 private:
  bool IsUseful(const CardEntity& card, const MapEntity& to) const;
  std::vector<Cards> GetCandidates(HintType type) const;
  bool IsPossible(HintType type, const CardEntity& card, const MapEntity& to) const;
  HintInformation Find(Move move) const;
  void PlayHintMove(const HintInformation& hint);
  void HighlightStock();
  void Highlight(Vec3 first, Vec3 last, Vec3 way, float duration);
  void TipNoHint();
  void BeginMagic(const HintInformation& hint);
  void OpenMagicCard();
  void MoveMagicCard();
  void FinishMagic(MapType from);
  void EndMagic();

  std::deque<HintInformation> hints_;
  bool isAwaited_ = false;  // until it is known how the table stands
  HintInformation shown_;   // its cards seem to be elsewhere
  Ref<Tween> end_;
  HintInformation magic_;  // the wand's move
};

}  // namespace velomir
