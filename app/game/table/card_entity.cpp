#include "app/game/table/card_entity.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

#include "app/game/table/find_way_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/input_system.h"
#include "app/game/table/map_entity.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr const char* kColorNames[] = {"clubs", "diamonds", "hearts", "spades"};
constexpr const char* kValueNames[] = {"",      "a",     "two",  "three", "four", "five", "six",
                                       "seven", "eight", "nine", "ten",   "j",    "q",    "k"};
constexpr const char* kValueTitles[] = {"",      "Ace",   "Two",  "Three", "Four", "Five",  "Six",
                                        "Seven", "Eight", "Nine", "Ten",   "Jack", "Queen", "King"};
// Drawing orders above those of cards that lie still, and of the table's controls.
constexpr int kInFlight = UIMgr::kOrderInWorld;
constexpr int kInHand = 2000;

// The motion that changes the same.
constexpr CardAnimType RivalOf(CardAnimType type) {
  switch (type) {
    case CardAnimType::grow:
      return CardAnimType::shrink;
    case CardAnimType::shrink:
      return CardAnimType::grow;
    case CardAnimType::move:
      return CardAnimType::shake;
    case CardAnimType::shake:
      return CardAnimType::move;
    default:
      return type;
  }
}

// Cards of the table as they are drawn, from below.
template<class Match>
Cards PickInOrder(Match match) {
  Cards cards;
  for (const auto& card : GamePlayWorld::Get()->cardList) {
    if (std::invoke(match, card.Get())) cards.push_back(card.Get());
  }
  std::ranges::sort(cards, {}, [](const CardEntity* card) { return card->GetRenderer().sortingOrder; });
  return cards;
}

void DrawInOrder(const Cards& raised) {
  int order = kInFlight;
  for (const CardEntity* card : raised) card->GetRenderer().sortingOrder = ++order;
}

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
  renderer_ = &GetObject().Add<SpriteRenderer>();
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
  left_ = std::exchange(map_, &map);
  orderThere_ = renderer_->sortingOrder;
  isStillToLeave_ = true;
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
    return LieInOrder();
  }
  if (IsFlying() && goal_ == place) return;
  if (isStillToLeave_) joinsAt_ = Time::Get().now + delay + FightConst::STOCK_ANIM_TIME;
  FlyTo(place, duration)->SetDelay(delay)->OnComplete({this, &CardEntity::OnArrived});
  goal_ = place;
}

Tween* CardEntity::FlyTo(Vec3 place, float duration) {
  const auto from = std::make_shared<Vec3>();
  const auto leave = [this, from] {
    *from = GetObject().GetLocalPosition();
    if (!std::exchange(isStillToLeave_, false)) return;
    if (renderer_->IsEnabled()) UncoverNext();
    Raise();
  };
  const auto go = [this, from, place, duration, speed = speed_ * duration](float t) {
    const Vec3 way = place - *from;
    const float rest = 1 - t;
    GetObject().SetLocalPosition(*from + way * (t * t * (3 - 2 * t)) + speed * (t * rest * rest));
    speed_ = (way * (6 * t * rest) + speed * (rest * (1 - 3 * t))) * (1 / duration);
    if (left_ && Time::Get().now >= joinsAt_) JoinPile();
  };
  return Animate(CardAnimType::move, Tween::Start(this, duration, go, leave))->SetEase(Ease::Linear);
}

// Of the cards that lay right below it, and wait to leave as well, the highest is seen now.
void CardEntity::UncoverNext() {
  const Cards below = PickInOrder([this](const CardEntity* card) {
    return card->isStillToLeave_ && card->left_ == left_ && card->orderThere_ < orderThere_ &&
           card->GetObject().GetPosition() == GetObject().GetPosition();
  });
  if (!below.empty()) below.back()->renderer_->SetEnabled(true);
}

bool CardEntity::IsRaised() const {
  return renderer_->sortingOrder > kInFlight && renderer_->sortingOrder < kInHand;
}

void CardEntity::Raise() {
  renderer_->SetEnabled(true);  // it may have lain covered
  const auto layOnIt = [this](const CardEntity* other) {
    return left_ && other->left_ == left_ && other->orderThere_ > orderThere_;
  };
  // Those that wait to leave stay below all that fly.
  const auto waitsElsewhere = [&](const CardEntity* other) {
    return other->isStillToLeave_ && !layOnIt(other);
  };
  Cards raised = PickInOrder([&](const CardEntity* card) { return card->IsRaised() || layOnIt(card); });
  std::erase(raised, this);
  const auto lowest = std::stable_partition(raised.begin(), raised.end(), waitsElsewhere);
  raised.insert(std::find_if(lowest, raised.end(), layOnIt), this);
  DrawInOrder(raised);
}

void CardEntity::JoinPile() {
  Cards raised = PickInOrder(&CardEntity::IsRaised);
  const auto goesBelow = [this](const CardEntity* other) {
    return other->map_ == map_ ? other->GetIndex() < GetIndex() : other->left_ == left_;
  };
  const auto here = std::ranges::find(raised, this);
  const auto last = std::find_if(raised.rbegin(), std::make_reverse_iterator(here), goesBelow).base();
  std::rotate(here, here + 1, std::max(here + 1, last));
  // It goes below those that lie there.
  for (CardEntity* card : GetRun()) {
    if (!card->IsRaised() && !card->isStillToLeave_) raised.push_back(card);
  }
  DrawInOrder(raised);
}

void CardEntity::LieInOrder() {
  left_ = nullptr;
  isStillToLeave_ = false;
  renderer_->sortingOrder = GetIndex() + 1;
}

void CardEntity::OnArrived() {
  if (goal_) GetObject().SetLocalPosition(*goal_);  // exactly, so that it covers what lies there
  Animate(CardAnimType::move, nullptr);
  LieInOrder();
  const std::vector<Vec3> slots = GetMapEntity().GetSlots();
  for (CardEntity* above : GetRun()) {
    const bool isAtRest =
        !above->IsMoving() && above->GetObject().GetLocalPosition() == slots[above->GetIndex()];
    if (isAtRest && above->IsRaised()) above->LieInOrder();
  }
  GetMapEntity().HideCovered();
}

void CardEntity::HoldAt(Vec3 place) {
  Animate(CardAnimType::move, nullptr);
  left_ = nullptr;
  isStillToLeave_ = true;
  renderer_->sortingOrder = kInHand + GetIndex();
  GetObject().SetPosition(place);
  GetMapEntity().HideCovered();
}

Tween* CardEntity::Animate(CardAnimType type, Tween* tween) {
  if (type == CardAnimType::move) {
    goal_.reset();
    if (!tween) speed_ = {};
  }
  for (const CardAnimType same : {type, RivalOf(type)}) {
    if (const auto anim = std::exchange(anims_[static_cast<std::size_t>(same)], nullptr)) anim->Kill();
  }
  anims_[static_cast<std::size_t>(type)] = tween;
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
