#include "app/game/table/table_effects.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/game/table/game_play_world.h"
#include "app/session/credit_service.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"
#include "engine/scene/effects.h"
#include "engine/scene/scene_tweens.h"

namespace velomir {
namespace {

constexpr int kBehindCards = -1;
constexpr int kBelowHand = 1999;
constexpr int kAboveAll = 3000;
constexpr float kLongestFall = 6;  // of a coin
constexpr float kTipTime = 1, kTipRise = 0.8f, kTipGem = 40;

constexpr Color kHoney = Color::Rgb(0xFFC642), kIvory = Color::Rgb(0xFFF8EA), kSky = Color::Rgb(0x62D2F2);
constexpr Color kDeep = Color::Rgb(0x08303A);

// Soft at its edge, as boxes of growing size add up.
void DrawShadow(Painter& painter, const Affine& place, Vec2 size) {
  constexpr int kBoxes = 6;
  for (int i = 0; i < kBoxes; ++i) {
    const float more = 2.f * i - kBoxes;
    const Rect box{-size.x / 2 - more, -size.y / 2 - more + 10, size.x + 2 * more, size.y + 2 * more};
    painter.FillRounded(box, 12 + more, place, {0, 0, 0, 0.07f});
  }
}

void DrawTip(Painter& painter, const Affine& place, Color tint, const TextBlock& text) {
  const Picture gem = Pictures::Get("icon/gem");
  const Vec2 size = text.GetTextSize();
  const float left = -(kTipGem + size.x) / 2, scale = kTipGem / gem.size.x;
  painter.DrawPicture(gem, place * Affine{scale, 0, 0, scale, left, -kTipGem / 2}, tint);
  painter.DrawText(text, place * Affine{1, 0, 0, 1, left + kTipGem, -size.y / 2}, tint);
}

}  // namespace

// What a sign says of the diamonds that were earned at a place.
struct TableEffects::Tip : Component {
  explicit Tip(Vec3 from) : from(from) {}
  Vec3 from;
  int diamonds = 0;
  std::shared_ptr<void> held;
};

SceneObject* TableEffects::Create(const char* name, Vec3 place) {
  SceneObject* object = SceneObject::Create(name, &world.GetObject());
  object->SetPosition(place);
  return object;
}

// --- Hints

void TableEffects::AddGlow(Vec3 first, Vec3 last, Vec3 way) {
  ReleaseGlow();
  glow_ = Create("glow", (first + last) * 0.5f);
  auto& outline = glow_->Add<SpriteRenderer>("effect/card_outline", kAboveAll);
  outline.size = Vec2{FightConst::CARD_WIDTH, FightConst::CARD_HEIGHT + first.y - last.y} * kPixelsPerUnit;
  outline.tint.a = 0.2f;
  // Then it lies still: a frame that looks like the last one costs nothing.
  FadeTo(*glow_, 1, FightConst::MOVE_ANIM_TIME)->SetEase(Ease::SineInOut);
  MoveTo(*glow_, glow_->GetPosition() + way, FightConst::MOVE_ANIM_TIME)->SetEase(Ease::SineInOut);
}

void TableEffects::ReleaseGlow() {
  if (glow_) glow_->Destroy();
  glow_ = nullptr;
}

// --- Dragging

void TableEffects::SetShadow(Vec3 first, Vec3 last) {
  if (!shadow_) {
    shadow_ = Create("shadow", first);
    shadow_->Add<CustomRenderer>().sortingOrder = kBelowHand;
  }
  shadow_->SetPosition((first + last) * 0.5f);
  const Vec2 size = Vec2{FightConst::CARD_WIDTH, FightConst::CARD_HEIGHT + first.y - last.y} *
                    (kPixelsPerUnit * FightConst::CARD_ZOOM);
  shadow_->Get<CustomRenderer>()->draw = [size](Painter& painter, const Affine& place, Color) {
    DrawShadow(painter, place, size);
  };
}

void TableEffects::RemoveShadow() {
  if (shadow_) shadow_->Destroy();
  shadow_ = nullptr;
}

// --- The magic wand

void TableEffects::PlayMagicTap(const CardEntity& card, Callback<> onOver) {
  const Vec3 place = card.GetObject().GetPosition();
  SceneObject* wand = Create("MagicTap", place);
  Skeleton& skeleton = wand->Add<SkeletonRenderer>("MagicTap", kAboveAll).skeleton;
  skeleton.onEvent.Add({this, [this, place](const std::string&) { PlayStarDust(place); }});
  const auto* tap = skeleton.Play("Play");
  const float duration = tap ? tap->animation->duration : 0;
  wand->Destroy(duration);
  Tween::Wait(&world, duration, std::move(onOver));
}

// --- Rewards

void TableEffects::PlayStarDust(Vec3 place) {
  ParticleStyle stars = ParticleStyle::Burst(Pictures::Get("effect/star"));
  stars.colors = {kSky, kHoney, kIvory};
  SceneObject* dust = Create("starDust", place);
  dust->Add<ParticleRenderer>(std::move(stars), kAboveAll);
  dust->Destroy(1);
}

TableEffects::Tip& TableEffects::GetTip(Vec3 from) {
  for (int i = world.GetObject().GetChildCount() - 1; i >= 0; --i) {
    Tip* tip = world.GetObject().GetChild(i)->Get<Tip>();
    if (tip && tip->held && tip->from == from) return *tip;
  }
  SceneObject* object = Create("tip", from);
  object->SetLocalScale(0.5f);
  object->Add<CustomRenderer>().sortingOrder = kAboveAll;
  return object->Add<Tip>(from);
}

void TableEffects::ShowTip(const ScoreStep& step, OnTipOver onOver) {
  Tip* tip = &GetTip(step.position);
  tip->diamonds += step.diamonds;
  tip->held = CreditService::Instance()->HoldBack(RewardAniType::diamond, tip->diamonds);
  TextBlock text;
  text.SetStyle({.font = "Lato-Black", .size = 30, .color = kIvory, .outline = 2, .outlineColor = kDeep});
  text.SetText(fmt::format("+{}{}", tip->diamonds, step.isDouble ? " +100%" : ""));
  const float width = kTipGem + text.GetTextSize().x;

  SceneObject& object = tip->GetObject();
  Tween::KillAll(&object);
  auto& sign = *object.Get<CustomRenderer>();
  sign.tint.a = 1;
  sign.draw = [=](Painter& painter, const Affine& place, Color tint) { DrawTip(painter, place, tint, text); };
  // Those of neighbouring piles have room beside each other.
  const float size = std::min(PlayerGameData::Instance()->IsRocketActive() ? 1.6f : 1.25f,
                              FightConst::CARD_WIDTH * kPixelsPerUnit / width);
  ScaleTo(object, Vec3(1, 1, 1) * size, 0.2f)->SetEase(Ease::BackOut);
  FadeTo(object, 0.15f, kTipTime)->SetEase(Ease::CubicIn);
  const Vec3 gem{-text.GetTextSize().x / 2 * size / kPixelsPerUnit, 0};
  const auto leave = [=] {
    onOver(tip->GetObject().GetPosition() + gem, std::exchange(tip->held, nullptr));
    tip->GetObject().Destroy();
  };
  MoveTo(object, tip->from + Vec3(0, kTipRise), kTipTime)->SetEase(Ease::SineInOut)->OnComplete({tip, leave});
}

void TableEffects::SetCoinRain(bool isOn, bool isPaused) {
  if (isOn && !coinRain_) {
    coinRain_ = Create("coinRain", {});
    ParticleStyle coins = ParticleStyle::Rain(Pictures::Get("icon/coin"), {720, 1800});
    coins.count = 5;
    coins.tumble = 0.4f;
    coinRain_->Add<ParticleRenderer>(std::move(coins), kBehindCards);
  }
  if (!coinRain_) return;
  auto& rain = *coinRain_->Get<ParticleRenderer>();
  rain.isPaused = isPaused;
  if (isOn) return;
  rain.particles.Stop();  // those that are in the air fall on
  std::exchange(coinRain_, nullptr)->Destroy(kLongestFall);
}

}  // namespace velomir
