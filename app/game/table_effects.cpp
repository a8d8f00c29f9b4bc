#include "app/game/table_effects.h"

#include "app/game/game_play_world.h"
#include "engine/scene/scene_tweens.h"

namespace velomir {
namespace {

constexpr int kAboveAll = 3000;

}  // namespace

void TableEffects::AddGlow(const Cards& cards) {
  RemoveGlow();
  const Vec3 upper = cards.front()->GetObject().GetPosition(),
             lower = cards.back()->GetObject().GetPosition();
  glow_ = SceneObject::Create("glow", &world.GetObject());
  glow_->SetPosition((upper + lower) * 0.5f);
  auto& outline = glow_->Add<SpriteRenderer>("effect/card_outline", kAboveAll);
  outline.size = Vec2{FightConst::CARD_WIDTH, FightConst::CARD_HEIGHT + upper.y - lower.y} * kPixelsPerUnit;
}

void TableEffects::RemoveGlow() {
  if (glow_) glow_->Destroy();
  glow_ = nullptr;
}

void TableEffects::PlayMagicTap(const CardEntity&, Callback<> onOver) {
  Tween::Wait(&world, 0.4f, std::move(onOver));
}

}  // namespace velomir
