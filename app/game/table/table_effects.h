#pragma once

#include "app/game/table/base_system.h"
#include "app/game/table/card_entity.h"

namespace velomir {

// Light, sparks and signs on the table. Each effect is an object of its own that ends by itself.
class TableEffects : public BaseSystem {
 public:
  explicit TableEffects(GamePlayWorld& world) : BaseSystem(world) {}

  // The outline of a hint around cards that lie on one another, given by the places of the first and the
  // last. It lights up, and goes a way with them.
  void AddGlow(Vec3 first, Vec3 last, Vec3 way = {});
  void ReleaseGlow();
  // Below cards in the player's hand, given like those of a hint.
  void SetShadow(Vec3 first, Vec3 last);
  void RemoveShadow();
  // The magic wand touches a card.
  void PlayMagicTap(const CardEntity& card, Callback<> onOver);
  void PlayStarDust(Vec3 place);
  // What a step earned, rising from its place. What is earned there meanwhile is added to it. The callback
  // gets the place where its gem vanishes, and what holds it back from the balance.
  using OnTipOver = Callback<Vec3, std::shared_ptr<void>>;
  void ShowTip(const ScoreStep& step, OnTipOver onOver);
  // Coins fall behind the cards while the rocket burns. In every frame.
  void SetCoinRain(bool isOn, bool isPaused);

 private:
  struct Tip;

  SceneObject* Create(const char* name, Vec3 place);
  Tip& GetTip(Vec3 from);

  Ref<SceneObject> glow_;
  Ref<SceneObject> shadow_;
  Ref<SceneObject> coinRain_;
};

}  // namespace velomir
