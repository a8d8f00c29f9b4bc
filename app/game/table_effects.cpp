#include "app/game/table_effects.h"

#include "app/game/game_play_world.h"
#include "engine/scene/scene_tweens.h"

namespace velomir {
namespace {

constexpr int kAboveAll = 3000;
constexpr float kPulseTime = 0.31f;

}  // namespace

void TableEffects::AddGlow(Vec3 first, Vec3 last, Vec3 way) {
  RemoveGlow();
  glow_ = SceneObject::Create("glow", &world.GetObject());
  glow_->SetPosition((first + last) * 0.5f);
  auto& outline = glow_->Add<SpriteRenderer>("effect/card_outline", kAboveAll);
  outline.size = Vec2{FightConst::CARD_WIDTH, FightConst::CARD_HEIGHT + first.y - last.y} * kPixelsPerUnit;
  outline.tint.a = 0;
  FadeTo(*glow_, 1, kPulseTime)->SetEase(Ease::SineInOut)->SetLoops(4, true);
  MoveTo(*glow_, glow_->GetPosition() + way, FightConst::MOVE_ANIM_TIME)->SetEase(Ease::SineInOut);
}

void TableEffects::RemoveGlow() {
  if (glow_) glow_->Destroy();
  glow_ = nullptr;
}

void TableEffects::PlayMagicTap(const CardEntity&, Callback<> onOver) {
  Tween::Wait(&world, 0.4f, std::move(onOver));
}

}  // namespace velomir
