#include "app/game/table/card_entity.h"

#include <fmt/format.h>

#include "app/game/table/find_way_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/input_system.h"
#include "app/game/table/map_entity.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"

namespace velomir {
namespace {

constexpr const char* kColorNames[] = {"clubs", "diamonds", "hearts", "spades"};
constexpr const char* kValueNames[] = {"",      "a",     "two",  "three", "four", "five", "six",
                                       "seven", "eight", "nine", "ten",   "j",    "q",    "k"};
constexpr const char* kValueTitles[] = {"",      "Ace",   "Two",  "Three", "Four", "Five",  "Six",
                                        "Seven", "Eight", "Nine", "Ten",   "Jack", "Queen", "King"};

class CardCollider : public BoxCollider {
 public:
  bool Contains(Vec2 point) const override {
    const Vec3 middle = GetObject().Get<CardEntity>()->GetTouchPlace(point);
    return std::abs(point.x - middle.x) <= FightConst::CARD_WIDTH / 2 &&
           std::abs(point.y - middle.y) <= FightConst::CARD_HEIGHT / 2;
  }
};

}  // namespace

CardEntity::CardEntity(int cardID)
    : cardID(cardID),
      cardColor(static_cast<CardColor>(cardID / FightConst::CARDS_IN_COLOR)),
      cardValue(static_cast<CardValue>(cardID % FightConst::CARDS_IN_COLOR + 1)),
      isRed(cardColor == CardColor::diamonds || cardColor == CardColor::hearts) {}

void CardEntity::OnCreated() {
  GetObject().name =
      std::string(kColorNames[static_cast<int>(cardColor)]) + kValueTitles[static_cast<int>(cardValue)];
  map_ = GetObject().GetParent()->Get<MapEntity>();
  renderer_ = &GetObject().Add<CardRenderer>();
  GetObject().Add<CardCollider>();
}

std::string CardEntity::GetLogName() const {
  return AppConst::IsDevelopmentBuild ? GetObject().name : "";
}

bool CardEntity::IsTop() const {
  return GetIndex() == GetObject().GetParent()->GetChildCount() - 1;
}

Vec3 CardEntity::GetRestingPlace() const {
  return GetMapEntity().GetObject().GetPosition() + GetMapEntity().GetSlots()[GetIndex()];
}

Vec3 CardEntity::GetTouchPlace(Vec2 touch) const {
  const Vec3 seen = GetObject().GetPosition();
  const HintInformation hint = GamePlayWorld::Get()->hintSystem->GetShown(*this);
  if (!hint.card) return IsMoving() ? GetRestingPlace() : seen;
  const int below = hint.card->GetIndex() - 1;
  if (below >= 0 && FindWaySystem::CanPickCard(GetMapEntity().GetCard(below))) return seen;
  const Vec3 home = GetRestingPlace();
  return (touch - home.XY()).Length() < (touch - seen.XY()).Length() ? home : seen;
}

Cards CardEntity::GetRun() {
  const Cards cards = GetMapEntity().GetCards();
  return {cards.begin() + GetIndex(), cards.end()};
}

void CardEntity::SwitchSkinFront(int level) {
  frontSprite_ = fmt::format("Atlas/Cards{0}/img_{1}_{2}{0}", level, kColorNames[static_cast<int>(cardColor)],
                             kValueNames[static_cast<int>(cardValue)]);
  RefreshSprite();
}

void CardEntity::SwitchSkinBack(int level) {
  backSprite_ = fmt::format("Sprite/Cardback/img_card_back{}", level);
  RefreshSprite();
}

void CardEntity::RefreshSprite() {
  const std::string& sprite = isFront ? frontSprite_ : cover.empty() ? backSprite_ : cover;
  if (renderer_->GetPicture().name != sprite && !sprite.empty()) renderer_->SetPicture(sprite);
}

void CardEntity::SetMapEntity(MapEntity& map) {
  SceneObject& object = GetObject();
  if (map_ == &map) return object.SetAsLastSibling();
  map_ = &map;
  renderer_->Leave();
  const Vec3 seenAt = object.GetPosition();
  object.SetParent(&map.GetObject());
  object.SetPosition(seenAt);
  goal_.reset();
}

void CardEntity::GlideTo(Vec3 place, float duration, float delay) {
  SceneObject& object = GetObject();
  if (duration <= 0 || (object.GetLocalPosition() - place).Length() < 0.001f) {
    Animate(CardAnimType::move, nullptr);
    object.SetLocalPosition(place);
    return renderer_->LieStill();
  }
  if (goal_ == place) return;
  FlyTo(place, duration, delay)->OnComplete({this, &CardEntity::OnArrived});
  goal_ = place;
}

Tween* CardEntity::FlyTo(Vec3 place, float duration, float delay) {
  const auto from = std::make_shared<Vec3>();
  const auto leave = [this, from, time = Time::Get().now + delay] {
    *from = GetObject().GetLocalPosition();
    renderer_->TakeOff(time);
  };
  const auto go = [this, from, place, duration, speed = speed_ * duration](float t) {
    const Vec3 way = place - *from;
    const float rest = 1 - t;
    GetObject().SetLocalPosition(*from + way * (t * t * (3 - 2 * t)) + speed * (t * rest * rest));
    speed_ = (way * (6 * t * rest) + speed * (rest * (1 - 3 * t))) * (1 / duration);
    renderer_->FlyOn();
  };
  Tween* flight = Tween::Start(this, duration, go, leave)->SetEase(Ease::Linear)->SetDelay(delay);
  return Animate(CardAnimType::move, flight);
}

void CardEntity::OnArrived() {
  if (goal_) GetObject().SetLocalPosition(*goal_);  // exactly, so that it covers what lies there
  Animate(CardAnimType::move, nullptr);
  renderer_->LieStill();
  const std::vector<Vec3> slots = GetMapEntity().GetSlots();
  for (CardEntity* above : GetRun()) {
    const bool isThere = above->GetObject().GetLocalPosition() == slots[above->GetIndex()];
    if (isThere && !above->IsMoving()) above->renderer_->LieStill();
  }
  GetMapEntity().HideCovered();
}

void CardEntity::HoldAt(Vec3 place) {
  Animate(CardAnimType::move, nullptr);
  renderer_->LieInHand();
  GetObject().SetPosition(place);
  GetMapEntity().HideCovered();
}

Tween* CardEntity::Animate(CardAnimType type, Tween* tween) {
  if (type == CardAnimType::move) {
    goal_.reset();
    if (!tween) speed_ = {};
  }
  Ref<Tween>& anim = anims_[WhatChanges(type)];
  if (anim) anim->Kill();
  anim = tween;
  return tween;
}

void CardEntity::StopAnims() {
  for (const auto type : {CardAnimType::grow, CardAnimType::move, CardAnimType::rotate})
    Animate(type, nullptr);
  GetObject().SetLocalRotation({});
  GetObject().SetLocalScale(1);
  RefreshSprite();
}

bool CardEntity::OnPointer(PointerEvent& event) {
  return GamePlayWorld::Get()->inputSystem->OnCardPointer(*this, event);
}

}  // namespace velomir
