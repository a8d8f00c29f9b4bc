#include "app/game/table/input_system.h"

#include "app/game/table/animate_system.h"
#include "app/game/table/find_way_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/stock_entity.h"
#include "app/game/table/table_effects.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"
#include "engine/draw/display.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

// A finger slips a little when it taps.
constexpr float kTapWay = 40;     // pixels of the design
constexpr float kTapTime = 0.5f;  // that it may rest there

}  // namespace

bool InputSystem::OnCardPointer(CardEntity& card, PointerEvent& event) {
  if (event.type == PointerEventType::Up) LetGo(card);
  if (!FindWaySystem::CanPickCard(card)) return false;
  switch (event.type) {
    case PointerEventType::Down:
      world.animateSystem->GrowCards(touched_[card.cardID] = card.GetRun());
      break;
    case PointerEventType::Click:
      if (!IsSecondTap(card)) TapCard(card);
      break;
    case PointerEventType::BeginDrag:
      event.isClickOff = event.isAlone = true;
      OnCardBeginDrag(card, event);
      break;
    case PointerEventType::Drag:
      // Begun while the table was busy, it goes on as soon as it can.
      if (!dragCard_) OnCardBeginDrag(card, event);
      if (dragCard_) OnDrag(event);
      break;
    case PointerEventType::EndDrag:
      OnCardEndDrag(card, event);
      break;
    default:
      break;
  }
  return true;
}

// Not only those that lie on it now: an undo may have taken some away meanwhile.
void InputSystem::LetGo(const CardEntity& card) {
  const Cards touched = std::exchange(touched_[card.cardID], {});
  if (dragCard_ != &card) world.animateSystem->ShrinkCards(touched);
}

bool InputSystem::OnStockPointer(const PointerEvent& event) {
  if (event.type == PointerEventType::Click) TapStock();
  return event.type == PointerEventType::Down || event.type == PointerEventType::Click;
}

bool InputSystem::IsSecondTap(CardEntity& card) {
  const double now = Time::Get().realNow;
  const bool isSecond = tappedCard_ == &card && now - tappedAt_ < PointerSystem::kDoubleClickTime;
  tappedCard_ = isSecond ? nullptr : &card;
  tappedAt_ = now;
  return isSecond;
}

void InputSystem::TapCard(CardEntity& card) {
  // Who taps a card that a hint shows elsewhere agrees with the hint.
  const HintInformation shown = world.hintSystem->GetShown(card);
  if (!world.MakeReady()) return kept_.push_back({&card, {}});
  PlayClick();
  shown.card ? world.findWaySystem->MoveCardTo(*shown.card, *shown.destParent)
             : world.findWaySystem->AutoMoveCard(card);
}

void InputSystem::TapStock() {
  // A card that turns after the whole deal would surprise the player.
  if (world.GetRoundType() == RoundType::Deal) return;
  if (!world.MakeReady()) return kept_.push_back({});
  PlayClick();
  LogUtil::Log("{} {}", world.stock->IsEmpty() ? "检测需要回牌" : "检测可以发牌",
               world.stock->GetObject().name);
  world.stock->DrawCards(PlayerGameData::Instance()->GetDrawCount(), world);
}

void InputSystem::PlayKept() {
  if (kept_.empty() || !world.MakeReady()) return;
  const Kept kept = kept_.front();
  kept_.pop_front();
  if (!kept.card) return TapStock();
  if (!FindWaySystem::CanPickCard(*kept.card)) return;
  if (!kept.drag) return TapCard(*kept.card);
  // The finger has never had the card: it flies from where it lies.
  const CameraMgr& cameras = *CameraMgr::Instance();
  const Vec3 way =
      cameras.ScreenPosToWorldPos(kept.drag->position) - cameras.ScreenPosToWorldPos(kept.drag->pressedAt);
  world.findWaySystem->TryDropCard(*kept.card, kept.card->GetRestingPlace() + way);
}

void InputSystem::OnCardBeginDrag(CardEntity& card, const PointerEvent& event) {
  const Vec3 touch = CameraMgr::Instance()->ScreenPosToWorldPos(event.pressedAt);
  const Vec3 place = card.GetTouchPlace(touch.XY());
  if (!world.MakeReady()) return;
  PlayClick();
  LogUtil::Log("开始拖拽物体 {}", card.GetLogName());
  dragOffset_ = place - touch;
  draggedSince_ = Time::Get().now;
  dragCard_ = &card;
  world.animateSystem->GrowCards(card.GetRun());
}

void InputSystem::OnDrag(const PointerEvent& event) {
  const Vec3 place = CameraMgr::Instance()->ScreenPosToWorldPos(event.position) + dragOffset_;
  const std::vector<Vec3> slots = dragCard_->GetMapEntity().GetSlots();
  const int first = dragCard_->GetIndex();
  for (CardEntity* card : dragCard_->GetRun()) {
    card->HoldAt(place + slots[card->GetIndex()] - slots[first]);
  }
  world.effects->SetShadow(place, place + slots.back() - slots[first]);
}

void InputSystem::OnCardEndDrag(CardEntity& card, const PointerEvent& event) {
  if (!dragCard_) return kept_.push_back({&card, event});
  const bool isTap = IsMeantAsTap(event) && !IsSecondTap(card);
  Drop();
  if (isTap && world.IsIdle()) world.findWaySystem->AutoMoveCard(card);
}

bool InputSystem::IsMeantAsTap(const PointerEvent& event) const {
  return Time::Get().now - draggedSince_ < kTapTime &&
         (event.position - event.pressedAt).Length() < kTapWay * Display::GetScale();
}

void InputSystem::Drop() {
  const Ref<CardEntity> card = std::exchange(dragCard_, nullptr);
  LogUtil::Log("结束拖拽物体 {}", card->GetLogName());
  world.effects->RemoveShadow();
  if (world.findWaySystem->TryDropCard(*card, card->GetObject().GetPosition())) return;
  LogUtil::Log("未进行移动，不判断结束");
  world.AwaitAutoHint();
  world.animateSystem->ShrinkCards(card->GetRun());
  card->GetMapEntity().SettleCards();
}

void InputSystem::Reset() {
  if (dragCard_) world.animateSystem->ShrinkCards(dragCard_->GetRun());
  dragCard_ = nullptr;
  world.effects->RemoveShadow();
  tappedCard_ = nullptr;
  kept_.clear();
}

void InputSystem::PlayClick() {
  world.uiSystem->PlaySound(FightAudioConst::ButtonAudio);
}

}  // namespace velomir
