#include "app/game/table/ui_system.h"

#include <algorithm>

#include "app/base/events/round.h"
#include "app/base/events/themes.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/gift_box.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/save_system.h"
#include "app/game/table/scene_object_system.h"
#include "app/game/table/table_effects.h"
#include "app/game/table/undo_system.h"
#include "app/session/player_game_data.h"
#include "engine/time/time.h"
#include "framework/media/audio_mgr.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

std::optional<StepType> FindStepType(MapType from, MapType to) {
  if (to == MapType::foundation) {
    if (from == MapType::stock || from == MapType::stockWaster) return StepType::Waste2Foundation;
    if (from == MapType::display) return StepType::Display2Foundation;
  }
  if (to == MapType::display) {
    if (from == MapType::stockWaster) return StepType::Waste2Display;
    if (from == MapType::foundation) return StepType::Foundation2Display;
  }
  return {};
}

}  // namespace

void UISystem::AddListeners() {
  Listen(GamePlayMsg_Logic::GamePlayEvent_PlayHint, &UISystem::OnPlayHint);
  Listen(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo, &UISystem::OnPlayUndo);
  Listen(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic, &UISystem::OnTryMagic);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_Start, &UISystem::OnStart);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_PlayAgain, &UISystem::OnPlayAgain);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_SkinFront, &UISystem::OnSkinFront);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_SkinBack, &UISystem::OnSkinBack);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_SkinBG, &UISystem::OnSkinBG);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_RaiseUpScore, &UISystem::OnRaiseUpScore);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound, &UISystem::OnBalloonRound);
  // Before the player's record is stored.
  ListenFirst(AppMsg::App_Pause_True, &UISystem::OnLeave);
  Listen(AppMsg::App_Quit, &UISystem::OnLeave);
}

// --- What the screens ask for

void UISystem::OnPlayHint() {
  if (world.IsIdle()) world.hintSystem->RequestHint(HintType::hint);
}

void UISystem::OnPlayUndo() {
  world.undoSystem->Undo();
}

void UISystem::OnTryMagic() {
  if (world.IsIdle()) world.hintSystem->RequestHint(HintType::magic);
}

void UISystem::OnStart() {
  PlayerGameData::Instance()->ResetRound();
  world.saveSystem->StartRound();
}

void UISystem::OnPlayAgain() {
  PlayerGameData::Instance()->StartNextRound();
}

void UISystem::OnSkinFront() {
  const int level = GetDrawnLevel(PlayerGameData::Instance()->prefs->currentSkinFront);
  for (const auto& card : world.cardList) card->SwitchSkinFront(level);
}

void UISystem::OnSkinBack() {
  const int level = GetDrawnLevel(PlayerGameData::Instance()->prefs->currentSkinBack);
  for (const auto& card : world.cardList) card->SwitchSkinBack(level);
}

void UISystem::OnSkinBG() {
  world.sceneObjectSystem->SwitchBackground(PlayerGameData::Instance()->prefs->currentSkinBg);
}

void UISystem::OnLeave() {
  world.MakeReady();
  world.saveSystem->FinishCollecting();
}

// --- Rewards

void UISystem::OnRaiseUpScore(const ScoreStep& step) {
  if (step.diamonds <= 0) return;
  if (step.hasStarDust) world.effects->PlayStarDust(step.position);
  world.effects->ShowTip(step, {this, &UISystem::OnTipDone});
}

void UISystem::OnTipDone(Vec3 place, std::shared_ptr<void> held) {
  const Vec2 from = CameraMgr::Instance()->mainCamera->WorldToDisplay(place);
  Raise(GamePlayUIModelMsg::UIEvent_Diamond_Animation, DiamondFlight{from, std::move(held)});
}

void UISystem::OnBalloonRound() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const auto waiting = std::ranges::count(prefs.promises, RoundOffer::giftBox, &RewardOffer::source);
  const bool canPay = HasListener(GamePlayUIModelMsg::UIEvent_Balloon_OnClick) &&
                      prefs.rocketDiamondLimit + waiting < CommonVOStatic::Get().rocketDiamondMax;
  if (!canPay || GamePlayWorld::IsCovered()) return;  // it would pass unseen
  if (!giftBox_) {
    SceneObject* object = SceneObject::Create("lihe", &world.GetObject());
    giftBox_ = &object->Add<GiftBox>(Callback<>(this, &UISystem::OnGiftBoxClick));
  }
  giftBox_->FlyAcross();
}

bool UISystem::IsGiftBoxFlying() const {
  return giftBox_ && giftBox_->IsFlying();
}

void UISystem::OnGiftBoxClick() {
  Raise(GamePlayUIModelMsg::UIEvent_Balloon_OnClick);
}

// --- What happens on the table

void UISystem::ScoreMove(const CardEntity& card, MapType from, MapType to) {
  if (const auto step = FindStepType(from, to)) ScoreCard(card, *step);
}

void UISystem::ScoreCard(const CardEntity& card, StepType step, bool isDouble) {
  PlaySound(FightAudioConst::CollectCardAudio);
  SendScore(card, step, isDouble);
}

void UISystem::SendScore(const CardEntity& card, StepType step, bool isDouble) {
  Raise(
      UICtrlMsg_Logic::UIEvent_UpdateScore,
      ScoreStep{.id = step, .cardID = card.cardID, .position = card.GetRestingPlace(), .isDouble = isDouble});
}

void UISystem::CountMove() {
  Raise(UICtrlMsg_Logic::UIEvent_UpdateMove, Direction::up);
}
void UISystem::NotifyMagicUsed() {
  Raise(UICtrlMsg_Logic::UIEvent_UseMagic);
}
void UISystem::NotifyUndo() {
  Raise(UICtrlMsg_Logic::UIEvent_UndoUpdateSet);
}
void UISystem::NotifyGameEnd(bool isWon) {
  Raise(isWon ? UICtrlMsg_Logic::UIEvent_GameSuceess : UICtrlMsg_Logic::UIEvent_GameOver);
}

void UISystem::PlaySound(const char* name, float delay) {
  if (delay > 0) return void(Tween::Wait(&world, delay, {this, [=, this] { PlaySound(name); }}));
  const long frame = Time::Get().frame;
  if (std::exchange(playedIn_[name], frame) != frame) AudioMgr::Instance()->PlayDynamicEffect(name);
}

}  // namespace velomir
