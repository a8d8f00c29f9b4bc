#include "app/game/table/save_system.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/game/table/animate_system.h"
#include "app/game/table/entity_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/input_system.h"
#include "app/game/table/round_offers.h"
#include "app/game/table/shuffle_system.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"
#include "engine/time/time.h"

namespace velomir {
namespace {

// One dialog may lead to the next, with the table to be seen for a moment.
constexpr float kTimeBetweenDialogs = 0.5f;

}  // namespace

SaveStepModel SaveSystem::TakeModel() const {
  SaveStepModel model;
  std::size_t next = 0;
  for (std::size_t map = 0; map < world.maps.size(); ++map) {
    for (const CardEntity* card : world.maps[map]->GetCards()) {
      model.cards[next++] = {static_cast<std::int8_t>(card->cardID), static_cast<std::int8_t>(map),
                             card->isFront};
    }
  }
  const PlayerGameData& data = *PlayerGameData::Instance();
  model.moves = data.roundMoves;
  model.score = data.roundScore;
  model.stakes = data.roundStakes;
  return model;
}

void SaveSystem::SaveStep(bool isWand) {
  LogUtil::Log("保存走法..");
  steps_.push_back(TakeModel());
  steps_.back().isWand = isWand;
  world.hintSystem->ClearHints();
}

SaveStepModel SaveSystem::PopStep() {
  LogUtil::Log("取出保存走法..");
  deadEnd.Forget();
  world.hintSystem->ClearHints();
  SaveStepModel last = steps_.back();
  steps_.pop_back();
  return last;
}

std::optional<SaveStepModel> SaveSystem::GetDeal() const {
  if (std::ranges::any_of(steps_, &SaveStepModel::isWand)) return std::nullopt;
  return steps_.empty() ? TakeModel() : steps_.front();
}

void SaveSystem::StartRound() {
  world.inputSystem->Reset();
  world.animateSystem->StopAllAnimations();
  world.SetRoundType(RoundType::Deal);
  steps_.clear();
  isCollectingDue_ = isDealDue_ = false;
  RoundOffers::Instance()->Begin();
  deadEnd.Forget();
  world.shuffleSystem->GatherToStock({this, [this] { isDealDue_ = true; }});
}

void SaveSystem::DealRound() {
  world.entitySystem->ResetCardsInfor();
  const Deck& deck = world.shuffleSystem->ShuffleDeck();
  Note("deal {} {}", PlayerGameData::Instance()->GetDrawCount(), fmt::join(deck, " "));
  world.shuffleSystem->DealCards(deck, {this, &SaveSystem::OnDealt});
}

void SaveSystem::OnDealt() {
  world.SetRoundType(RoundType::Peace);
}

void SaveSystem::EndStep() {
  world.SetRoundType(RoundType::Peace);
  deadEnd.Look();
}

void SaveSystem::GoOn() {
  const bool isCovered = GamePlayWorld::IsCovered();
  seenTime_ = isCovered ? 0 : seenTime_ + Time::Get().delta;
  if (isCovered) return;
  if (std::exchange(isDealDue_, false)) return DealRound();
  if (isCollectingDue_ && std::ranges::none_of(world.cardList, &CardEntity::IsMoving)) return Collect();
  const bool isQuiet = seenTime_ >= kTimeBetweenDialogs && world.IsIdle();
  if (isQuiet && deadEnd.IsNews()) DeclareLoss();
}

bool SaveSystem::CheckWin() {
  isCollectingDue_ = std::all_of(world.cardList.begin(), world.cardList.end(), [](const auto& card) {
    return card->isFront || card->GetMapEntity().mapType != MapType::display;
  });
  if (!isCollectingDue_) return false;
  LogUtil::Log("你赢了..");
  PlayerGameData::Instance()->WinRound();
  return true;
}

void SaveSystem::CollectAndWin() {
  PlayerGameData::Instance()->WinRound();
  Collect();
}

void SaveSystem::Collect() {
  isCollectingDue_ = false;
  world.shuffleSystem->CollectToFoundations({this, &SaveSystem::DeclareWin});
}

void SaveSystem::FinishCollecting() {
  if (isCollectingDue_) Collect();
  world.shuffleSystem->BringIn();
}

void SaveSystem::DeclareWin() {
  world.uiSystem->NotifyGameEnd(true);
}

void SaveSystem::DeclareLoss() {
  LogUtil::Log("检测 游戏结束弹窗弹出的原因在 CheckFailAfterMove");
  deadEnd.SetTold();
  world.uiSystem->NotifyGameEnd(false);
}

}  // namespace velomir
