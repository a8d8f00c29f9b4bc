#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "app/game/table/card_renderer.h"
#include "app/game/table/game_play_define.h"
#include "engine/time/tween.h"

namespace velomir {

class MapEntity;

// One of the 52 cards, on a scene object of its own. It lies in the pile that this is a child of, the last
// child on top. A card that travels belongs to its new pile from the start: only what is seen of it is on its
// way.
class CardEntity : public Component {
 public:
  explicit CardEntity(int cardID);
  CardEntity(const CardEntity&) = delete;

  const int cardID;  // 0 to 51: clubs, diamonds, hearts and spades, each from the Ace to the King
  const CardColor cardColor;
  const CardValue cardValue;
  const bool isRed;
  bool isFront = false;
  // The picture that hides a reward on its back; empty without one.
  std::string cover;

  MapEntity& GetMapEntity() const { return *map_; }
  int GetIndex() const { return GetObject().GetSiblingIndex(); }
  bool IsTop() const;
  // Which cards lie where, only developers may read in the log: empty in a release.
  std::string GetLogName() const;
  // Where it lies in its pile, though it may still be on its way there.
  Vec3 GetRestingPlace() const;
  // Its place for a finger that touches there. One that flies is touched where it will lie: nobody means a
  // card that flies past. One that a hint moves is touched where it is seen, and also where it lies, unless
  // what can be seen there now can be taken itself.
  Vec3 GetTouchPlace(Vec2 touch) const;
  // The card and all that lie on it, from below.
  std::vector<CardEntity*> GetRun();

  void SwitchSkinFront(int level);
  void SwitchSkinBack(int level);
  // Shows the side that lies up.
  void RefreshSprite();
  CardRenderer& GetRenderer() const { return *renderer_; }

  // Puts it on top of a pile. It stays where it is seen.
  void SetMapEntity(MapEntity& map);
  // Lets the card go to its place in the pile, and lie there in order. One that is on its way there flies on.
  void GlideTo(Vec3 place, float duration, float delay = 0);
  // Lets it go to any place. One that flies already keeps its speed at first.
  Tween* FlyTo(Vec3 place, float duration, float delay = 0);
  // Holds it in the player's hand, above all others.
  void HoldAt(Vec3 place);
  // Runs a tween of this card in place of those that change the same.
  Tween* Animate(CardAnimType type, Tween* tween);
  void StopAnims();
  // Its motion has brought it to its place.
  void OnArrived();
  // It is seen in its last pile, or in the hand, until its flight begins.
  bool IsStillToLeave() const { return renderer_->IsStillToLeave(); }
  bool IsMoving() const { return static_cast<bool>(anims_[WhatChanges(CardAnimType::move)]); }

  void OnCreated() override;
  bool OnPointer(PointerEvent& event) override;

 private:
  // The size, the place or the rotation: two motions that change the same don't run together.
  static constexpr std::size_t WhatChanges(CardAnimType type) {
    return std::array{0, 0, 1, 2, 1}[static_cast<std::size_t>(type)];
  }

  Ref<MapEntity> map_;  // on the object's parent
  Ref<CardRenderer> renderer_;
  std::array<Ref<Tween>, 3> anims_;  // by what they change
  std::optional<Vec3> goal_;         // of its flight, in its pile
  Vec3 speed_;                       // in units a second
  std::string frontSprite_, backSprite_;
};

using Cards = std::vector<CardEntity*>;

}  // namespace velomir
