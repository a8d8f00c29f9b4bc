#include "app/game/table/animate_system.h"

#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/map_entity.h"
#include "app/game/table/reward_covers.h"
#include "engine/scene/scene_tweens.h"

namespace velomir {
namespace {

constexpr float kLiftedAtOnce = 1.03f;
constexpr float kShakeWay = 0.1f;

// The first bit shows at once: a touch is answered in its own frame.
float LiftABit(SceneObject& card) {
  const float size = std::max(card.GetLocalScale().x, kLiftedAtOnce);
  card.SetLocalScale(size);
  return size;
}

// Those that lie on the first one go with it.
void NoteCarried(const Cards& cards, const MapEntity& from, const MapEntity& to) {
  if (from.mapType != MapType::display) return;
  for (std::size_t i = 1; i < cards.size(); ++i) {
    LogUtil::Log("携带子类：{}", cards[i]->GetLogName());
    LogUtil::Log("..释放后单位:{}，起点:{}，终点:{}", cards[i]->GetLogName(), from.GetObject().name,
                 to.GetObject().name);
  }
}

}  // namespace

void AnimateSystem::MoveCards(const Cards& cards, MapEntity& to, Callback<> onArrived) {
  MapEntity& from = cards.front()->GetMapEntity();
  NoteCarried(cards, from, to);
  for (CardEntity* card : cards) card->SetMapEntity(to);
  from.SettleCards();
  to.SettleCards();
  LiftCards(cards);
  Follow(FightConst::MOVE_ANIM_TIME, std::move(onArrived));
}

void AnimateSystem::Follow(float duration, Callback<> next) {
  next_ = Tween::Wait(&world, duration, std::move(next));
}

void AnimateSystem::Hurry() {
  while (next_) std::exchange(next_, nullptr)->Complete();
}

void AnimateSystem::ShowCards(const Cards& cards, Vec3 way) {
  for (CardEntity* card : cards) {
    card->GetRenderer().Raise();
    card->FlyTo(card->GetObject().GetLocalPosition() + way, FightConst::MOVE_ANIM_TIME);
  }
  cards.front()->GetMapEntity().HideCovered();
}

void AnimateSystem::FlipCard(CardEntity& card, float delay) {
  card.isFront = !card.isFront;
  if (card.isFront) world.covers->Open(card);
  SceneObject* object = &card.GetObject();
  const float half = FightConst::STOCK_ANIM_TIME;
  // One that still turns goes back from where it is.
  const float angle = object->GetLocalRotation().y;
  const float turned = (angle > 0 ? 180 - angle : -angle) / 180;
  auto* turn = Tween::Start(&card, 2 * half, [object, &card, turned](float share) {
    const float t = Lerp(turned, 1, share);
    // Seen from behind after the first half, it would be a mirror image.
    object->SetLocalRotation({0, t < 0.5f ? 180 * t : 180 * (t - 1), 0});
    if (t >= 0.5f) card.RefreshSprite();
  });
  card.Animate(CardAnimType::rotate, turn)->SetEase(Ease::SineInOut)->SetDelay(delay);
}

void AnimateSystem::ShakeCards(const Cards& cards) {
  world.AwaitAutoHint();
  const std::vector<Vec3> slots = cards.front()->GetMapEntity().GetSlots();
  for (CardEntity* card : cards) {
    const Vec3 slot = slots[card->GetIndex()];
    if ((card->GetObject().GetLocalPosition() - slot).Length() > kShakeWay) continue;  // it still flies there
    card->GlideTo(slot, 0);
    card->Animate(CardAnimType::shake,
                  Shake(card->GetObject(), FightConst::SHAKE_ANIM_TIME, {kShakeWay, 0, 0}, 16))
        ->OnComplete({card, &CardEntity::OnArrived});
  }
  cards.front()->GetMapEntity().HideCovered();
}

void AnimateSystem::GrowCards(const Cards& cards) {
  for (CardEntity* card : cards) {
    LiftABit(card->GetObject());
    card->Animate(CardAnimType::grow, ScaleTo(card->GetObject(), Vec3(1, 1, 1) * FightConst::CARD_ZOOM,
                                              FightConst::CARD_SIZE_ANIM_SPEED));
  }
}

void AnimateSystem::ShrinkCards(const Cards& cards) {
  for (CardEntity* card : cards) {
    card->Animate(CardAnimType::shrink,
                  ScaleTo(card->GetObject(), {1, 1, 1}, FightConst::CARD_SIZE_ANIM_SPEED));
  }
}

// They grow on their way up and shrink on their way down, whatever size they have at first.
void AnimateSystem::LiftCards(const Cards& cards) {
  for (CardEntity* card : cards) {
    SceneObject* object = &card->GetObject();
    const float size = LiftABit(*object);
    auto* lift = Tween::Start(card, FightConst::MOVE_ANIM_TIME, [=](float t) {
      const float height = (FightConst::CARD_ZOOM - 1) * std::sin(kPi * t);
      object->SetLocalScale(std::max(t == 1 ? 1 : 1 + height, Lerp(size, 1, t)));
    });
    card->Animate(CardAnimType::grow, lift)->SetEase(Ease::Linear);
  }
}

void AnimateSystem::StopAllAnimations() {
  world.hintSystem->Reset();
  Tween::KillAll(&world);
}

}  // namespace velomir
