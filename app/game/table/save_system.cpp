#include "app/game/table/save_system.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/game/table/animate_system.h"
#include "app/game/table/entity_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/input_system.h"
#include "app/game/table/shuffle_system.h"
#include "app/game/table/ui_system.h"
#include "app/session/player_game_data.h"

namespace velomir {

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
  model.coin = data.roundCoin;
  return model;
}

void SaveSystem::SaveStep() {
  steps_.push_back(TakeModel());
  deadEnd_.StopLooking();
  world.hintSystem->ClearHints();
}

SaveStepModel SaveSystem::PopStep() {
  deadEnd_.StopLooking();
  world.hintSystem->ClearHints();
  SaveStepModel last = steps_.back();
  steps_.pop_back();
  return last;
}

void SaveSystem::StartRound() {
  world.inputSystem->Reset();
  world.animateSystem->StopAllAnimations();
  world.SetRoundType(RoundType::Deal);
  steps_.clear();
  deadEnd_.Forget();
  world.shuffleSystem->GatherToStock({this, &SaveSystem::DealRound});
}

void SaveSystem::DealRound() {
  world.entitySystem->ResetCardsInfor();
  const Deck deck = world.shuffleSystem->ShuffleDeck();
  Note("deal {} {}", PlayerGameData::Instance()->GetDrawCount(), fmt::join(deck, " "));
  world.shuffleSystem->DealCards(deck, {this, &SaveSystem::OnDealt});
}

void SaveSystem::OnDealt() {
  world.SetRoundType(RoundType::Peace);
}

void SaveSystem::EndStep() {
  world.SetRoundType(RoundType::Peace);
  deadEnd_.Look();
}

void SaveSystem::CheckFail() {
  if (world.IsIdle() && deadEnd_.IsFound()) DeclareLoss();
}

bool SaveSystem::CheckWin() {
  const bool isWon = std::all_of(world.cardList.begin(), world.cardList.end(), [](const auto& card) {
    return card->isFront || card->GetMapEntity().mapType != MapType::display;
  });
  if (isWon) world.shuffleSystem->CollectToFoundations({this, &SaveSystem::DeclareWin});
  return isWon;
}

void SaveSystem::DeclareWin() {
  world.uiSystem->NotifyGameEnd(true);
}
void SaveSystem::DeclareLoss() {
  world.uiSystem->NotifyGameEnd(false);
}

}  // namespace velomir
