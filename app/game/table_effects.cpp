#include "app/game/table_effects.h"

#include <fmt/format.h>

#include "app/game/game_play_world.h"
#include "engine/scene/scene_tweens.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

constexpr int kBehindCards = -1;
constexpr int kBelowHand = 1999;
constexpr int kAboveAll = 3000;
constexpr float kPulseTime = 0.31f;
constexpr float kMagicTime = 0.45f;
constexpr float kDustTime = 0.7f;
constexpr float kTipTime = 1, kTipRise = 0.8f;

constexpr Color kHoney = Color::Rgb(0xFFC642), kIvory = Color::Rgb(0xFFF8EA), kSky = Color::Rgb(0x62D2F2);
constexpr Color kDeep = Color::Rgb(0x08303A);

// Spreads numbers evenly between 0 and 1, so that nothing looks regular.
float Scatter(int i) {
  return std::fmod(i * 0.618034f, 1.f);
}

// A picture around a point of the object, turned and scaled.
Affine Turned(Vec2 point, float angle, float scale, Vec2 size) {
  const float c = std::cos(angle) * scale, s = std::sin(angle) * scale;
  return Affine{c, s, -s, c, point.x, point.y} * Affine{1, 0, 0, 1, -size.x / 2, -size.y / 2};
}

// Stars that fly apart and sink while they fade.
void DrawDust(Painter& painter, const Affine& place, float t) {
  constexpr int kCount = 14;
  const Picture& star = Pictures::Get("effect/star");
  for (int i = 0; i < kCount; ++i) {
    const float angle = 2 * kPi * i / kCount, reach = (50 + 60 * Scatter(i)) * (1 - (1 - t) * (1 - t));
    const Vec2 point{std::cos(angle) * reach, std::sin(angle) * reach + 40 * t * t};
    Color color = i % 3 == 0 ? kSky : i % 3 == 1 ? kHoney : kIvory;
    color.a = 1 - t * t;
    painter.DrawPicture(star, place * Turned(point, angle + 3 * t, 0.35f + 0.45f * Scatter(i + 5), star.size),
                        color);
  }
}

// Soft at its edge, as boxes of growing size add up.
void DrawShadow(Painter& painter, const Affine& place, Vec2 size) {
  constexpr int kBoxes = 6;
  for (int i = 0; i < kBoxes; ++i) {
    const float more = 2.f * i - kBoxes;
    const Rect box{-size.x / 2 - more, -size.y / 2 - more + 10, size.x + 2 * more, size.y + 2 * more};
    painter.FillRounded(box, 12 + more, place, {0, 0, 0, 0.07f});
  }
}

void DrawCoinRain(Painter& painter, const Affine& place, float seconds) {
  constexpr int kCount = 18;
  constexpr float kWidth = 720, kHeight = 1800;
  const Picture& coin = Pictures::Get("icon/coin");
  for (int i = 0; i < kCount; ++i) {
    const float fallen = std::fmod(seconds * (0.10f + 0.06f * Scatter(i)) + Scatter(i * 3 + 1), 1.f);
    const Vec2 point{(Scatter(i * 5 + 2) - 0.5f) * kWidth, (fallen - 0.5f) * kHeight};
    // Seen from the side now and then, as a coin that turns.
    const float width = std::cos(seconds * (2 + Scatter(i)) + i);
    const Affine turned = Turned(point, 0, 0.7f, {}) * Affine{width, 0, 0, 1, 0, 0};
    painter.DrawPicture(coin, place * turned * Affine{1, 0, 0, 1, -coin.size.x / 2, -coin.size.y / 2},
                        {1, 1, 1, 0.8f});
  }
}

}  // namespace

SceneObject* TableEffects::Create(const char* name, Vec3 place) {
  SceneObject* object = SceneObject::Create(name, &world.GetObject());
  object->SetPosition(place);
  return object;
}

// --- Hints

void TableEffects::AddGlow(Vec3 first, Vec3 last, Vec3 way) {
  RemoveGlow();
  glow_ = Create("glow", (first + last) * 0.5f);
  auto& outline = glow_->Add<SpriteRenderer>("effect/card_outline", kAboveAll);
  outline.size = Vec2{FightConst::CARD_WIDTH, FightConst::CARD_HEIGHT + first.y - last.y} * kPixelsPerUnit;
  outline.tint.a = 0.2f;
  FadeTo(*glow_, 1, kPulseTime)->SetEase(Ease::SineInOut)->SetLoops(4, true);
  MoveTo(*glow_, glow_->GetPosition() + way, FightConst::MOVE_ANIM_TIME)->SetEase(Ease::SineInOut);
}

void TableEffects::RemoveGlow() {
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
  SceneObject* wand = Create("MagicTap", place + Vec3(0.45f, 0.25f));
  wand->Add<SpriteRenderer>("reward/wand", kAboveAll);
  wand->SetLocalScale(0.6f);
  wand->SetLocalRotation({0, 0, -35});
  RotateTo(*wand, {0, 0, 20}, kMagicTime)->SetEase(Ease::BackInOut);
  wand->Destroy(kMagicTime);
  PlayStarDust(place);
  Tween::Wait(&world, kMagicTime, std::move(onOver));
}

// --- Rewards

void TableEffects::PlayStarDust(Vec3 place) {
  SceneObject* dust = Create("starDust", place);
  auto& renderer = dust->Add<CustomRenderer>();
  renderer.sortingOrder = kAboveAll;
  renderer.draw = [start = Time::Get().now](Painter& painter, const Affine& to, Color) {
    DrawDust(painter, to, std::min(1.f, static_cast<float>(Time::Get().now - start) / kDustTime));
  };
  dust->Destroy(kDustTime);
}

void TableEffects::ShowTip(const ScoreStep& step, Callback<Vec3> onOver) {
  SceneObject* tip = Create("tip", step.position);
  // The pictures of common amounts have their number drawn in.
  const std::string withAmount = fmt::format("Sprite/Diamond/img_diamond{}", step.diamonds);
  const bool isDrawn = Pictures::Has(withAmount);
  tip->Add<SpriteRenderer>(isDrawn ? withAmount : "icon/gem", kAboveAll);
  const std::string text =
      (isDrawn ? "" : fmt::format("+{}", step.diamonds)) + (step.isDouble ? " +100%" : "");
  if (!text.empty()) {
    SceneObject* label = SceneObject::Create("text", tip);
    label->SetLocalPosition({0, 0.42f});
    auto& renderer = label->Add<TextRenderer>();
    renderer.sortingOrder = kAboveAll;
    renderer.text.SetStyle({.font = "Lato-Black", .color = kIvory, .outline = 4, .outlineColor = kDeep});
    renderer.text.SetText(text);
  }
  tip->SetLocalScale(0.5f);
  ScaleTo(*tip, Vec3(1, 1, 1) * 1.25f, 0.2f)->SetEase(Ease::BackOut);
  const Vec3 end = step.position + Vec3(0, kTipRise);
  FadeTo(*tip, 0.15f, kTipTime)->SetEase(Ease::CubicIn);
  MoveTo(*tip, end, kTipTime)->SetEase(Ease::SineInOut)->OnComplete({tip, [=] {
                                                                       onOver(end);
                                                                       tip->Destroy();
                                                                     }});
}

void TableEffects::SetCoinRain(bool isOn) {
  if (isOn == static_cast<bool>(coinRain_)) return;
  if (!isOn) return coinRain_->Destroy();
  coinRain_ = Create("coinRain", {});
  auto& renderer = coinRain_->Add<CustomRenderer>();
  renderer.sortingOrder = kBehindCards;
  renderer.draw = [start = Time::Get().now](Painter& painter, const Affine& to, Color) {
    DrawCoinRain(painter, to, static_cast<float>(Time::Get().now - start));
  };
}

}  // namespace velomir
