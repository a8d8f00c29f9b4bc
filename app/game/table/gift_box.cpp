#include "app/game/table/gift_box.h"

#include "app/game/table/game_play_world.h"
#include "engine/scene/renderers.h"
#include "engine/scene/scene_tweens.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

constexpr int kAboveCards = 2500;
constexpr float kHeight = -1.2f;  // below the middle of the display, above the bar of won rounds
constexpr float kUpAndDown = 1;
constexpr float kLegTime = 2;

}  // namespace

void GiftBox::OnCreated() {
  GetObject().Add<SpriteRenderer>("scene/balloon", kAboveCards);
  // The balloon, and what hangs on it: who taps a card beside them means the card.
  GetObject().Add<BoxCollider>(Vec2{100, 110}, Vec2{0, 50});
  GetObject().Add<BoxCollider>(Vec2{72, 110}, Vec2{0, -55});
}

void GiftBox::FlyAcross() {
  if (flight_) flight_->Kill();
  const float half = CameraMgr::Instance()->mainCamera->GetHalfSize().x;
  SceneObject& object = GetObject();
  object.SetPosition({-half - 1, kHeight});
  object.SetLocalScale(1);
  Sequence* flight = Sequence::Start(&object);
  flight_ = flight;
  // Up and down in quarters of the width, a little beyond the right edge and all the way back.
  constexpr int kLegs = 8;
  for (int leg = 1; leg <= kLegs; ++leg) {
    const int quarters = leg <= kLegs / 2 ? leg : kLegs - leg;
    const float beyond = leg == kLegs ? -1 : leg == kLegs / 2 ? 0.5f : 0;
    const Vec3 place{-half + quarters * half / 2 + beyond, kHeight + (leg % 2 ? kUpAndDown : -kUpAndDown)};
    flight->Append(MoveTo(object, place, kLegTime)->SetEase(Ease::SineInOut));
    if (leg == kLegs / 2) flight->Call({this, &GiftBox::TurnRound});
  }
}

void GiftBox::TurnRound() {
  GetObject().SetLocalScale({-1, 1, 1});
}

void GiftBox::OnUpdate() {
  if (flight_) GamePlayWorld::IsCovered() ? flight_->Pause() : flight_->Play();
}

bool GiftBox::OnPointer(PointerEvent& event) {
  if (event.type == PointerEventType::Click) {
    GetObject().Destroy();
    onOpened_();
  }
  return true;
}

}  // namespace velomir
