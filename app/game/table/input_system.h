#pragma once

#include <deque>
#include <map>
#include <optional>

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"

namespace velomir {

// Taps and drags. They needn't wait for cards that are still flying. What comes while the table is busy
// otherwise isn't lost: it is kept and played as soon as it can be.
class InputSystem : public BaseSystem {
 public:
  explicit InputSystem(GamePlayWorld& world) : BaseSystem(world) {}

  // True when the card takes the event. The others go on to its pile.
  bool OnCardPointer(CardEntity& card, PointerEvent& event);
  bool OnStockPointer(const PointerEvent& event);

  bool IsDragging() const { return static_cast<bool>(dragCard_); }
  void PlayKept();
  // Lets go of everything.
  void Reset();

 private:
  // A wish that had to wait: a tap on a card or, without one, on the stock, or a drag that is over already.
  struct Kept {
    Ref<CardEntity> card;
    std::optional<PointerEvent> drag;
  };

  void LetGo(const CardEntity& card);
  void TapCard(CardEntity& card);
  void TapStock();
  void OnCardBeginDrag(CardEntity& card, const PointerEvent& event);
  void OnDrag(const PointerEvent& event);
  void OnCardEndDrag(CardEntity& card, const PointerEvent& event);
  bool IsMeantAsTap(const PointerEvent& event) const;
  // Many tap twice where once is enough.
  bool IsSecondTap(CardEntity& card);
  void Drop();
  void PlayClick();

  std::map<int, Cards> touched_;  // with a card below a finger, by its number
  Ref<CardEntity> dragCard_;
  double draggedSince_ = 0;
  Vec3 dragOffset_;
  Ref<CardEntity> tappedCard_;
  double tappedAt_ = 0;
  std::deque<Kept> kept_;
};

}  // namespace velomir
