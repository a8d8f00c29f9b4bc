#include "app/game/table/card_renderer.h"

#include <algorithm>
#include <functional>

#include "app/game/table/game_play_world.h"
#include "engine/time/time.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

// Drawing orders above those of cards that lie still, and of the table's controls.
constexpr int kInFlight = UIMgr::kOrderInWorld;
constexpr int kInHand = 2000;

using Renderers = std::vector<CardRenderer*>;

// Those of the table's cards that match, as they are drawn, from below.
template<class Match>
Renderers PickInOrder(Match match) {
  Renderers cards;
  for (const auto& card : GamePlayWorld::Get()->cardList) {
    if (std::invoke(match, &card->GetRenderer())) cards.push_back(&card->GetRenderer());
  }
  std::ranges::sort(cards, {}, &CardRenderer::sortingOrder);
  return cards;
}

void DrawInOrder(const Renderers& raised) {
  int order = kInFlight;
  for (CardRenderer* card : raised) card->sortingOrder = ++order;
}

}  // namespace

void CardRenderer::LieStill() {
  left_ = nullptr;
  joinsAt_ = 0;
  sortingOrder = GetIndex() + 1;
}

void CardRenderer::LieInHand() {
  left_ = nullptr;
  joinsAt_ = INFINITY;  // let go, it takes off like one that leaves a pile
  sortingOrder = kInHand + GetIndex();
}

void CardRenderer::Leave() {
  left_ = GetObject().GetParent();
  joinsAt_ = INFINITY;
  orderThere_ = sortingOrder;
}

void CardRenderer::TakeOff(double time) {
  if (!IsStillToLeave()) return;
  joinsAt_ = time + FightConst::STOCK_ANIM_TIME;
  // Of the cards that lay right below it, and wait to leave as well, the highest is seen now.
  const Renderers below = PickInOrder([this](const CardRenderer* other) {
    return other->IsStillToLeave() && other->left_ == left_ && other->orderThere_ < orderThere_ &&
           other->GetObject().GetPosition() == GetObject().GetPosition();
  });
  if (IsEnabled() && !below.empty()) below.back()->SetEnabled(true);
  Raise();
}

bool CardRenderer::IsRaised() const {
  return sortingOrder > kInFlight && sortingOrder < kInHand;
}

void CardRenderer::Raise() {
  SetEnabled(true);  // it may have lain covered
  const auto layOnIt = [this](const CardRenderer* other) {
    return left_ && other->left_ == left_ && other->orderThere_ > orderThere_;
  };
  // Those that wait to leave stay below all that fly.
  const auto waitsElsewhere = [&](const CardRenderer* other) {
    return other->IsStillToLeave() && !layOnIt(other);
  };
  Renderers raised = PickInOrder([&](auto* other) { return other->IsRaised() || layOnIt(other); });
  std::erase(raised, this);
  const auto lowest = std::stable_partition(raised.begin(), raised.end(), waitsElsewhere);
  raised.insert(std::find_if(lowest, raised.end(), layOnIt), this);
  DrawInOrder(raised);
}

void CardRenderer::FlyOn() {
  if (!left_ || Time::Get().now < joinsAt_) return;
  const auto liesOnIt = [this](const CardRenderer* other) {
    return other->GetPile() == GetPile() && other->GetIndex() > GetIndex();
  };
  const auto goesBelow = [&](const CardRenderer* other) {
    return other->GetPile() == GetPile() ? !liesOnIt(other) : other->left_ == left_;
  };
  Renderers raised = PickInOrder(
      [&](auto* other) { return other->IsRaised() || (liesOnIt(other) && !other->IsStillToLeave()); });
  // What lies on it already comes to lie above all.
  std::ranges::rotate(raised, std::ranges::find_if(raised, &CardRenderer::IsRaised));
  const auto here = std::ranges::find(raised, this);
  const auto last = std::find_if(raised.rbegin(), std::make_reverse_iterator(here), goesBelow).base();
  std::rotate(here, here + 1, last);
  DrawInOrder(raised);
}

}  // namespace velomir
