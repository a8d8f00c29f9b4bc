#include "app/game/table/game_play_world.h"

#include "app/base/events/round.h"
#include "app/game/table/animate_system.h"
#include "app/game/table/entity_system.h"
#include "app/game/table/find_way_system.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/input_system.h"
#include "app/game/table/reward_covers.h"
#include "app/game/table/save_system.h"
#include "app/game/table/scene_object_system.h"
#include "app/game/table/shuffle_system.h"
#include "app/game/table/stock_entity.h"
#include "app/game/table/table_effects.h"
#include "app/game/table/ui_system.h"
#include "app/game/table/undo_system.h"
#include "app/session/player_game_data.h"
#include "engine/frame/engine.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"
#include "framework/core/app_obj_const.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr float kAutoHintTime = 10;
constexpr int kGamesWithAutoHint = 3;

}  // namespace

GamePlayWorld* GamePlayWorld::Get() {
  SceneObject* object = AppObjConst::Get().GamePlayGo.Get();
  return object ? object->Get<GamePlayWorld>() : nullptr;
}

GamePlayWorld& GamePlayWorld::Create() {
  if (GamePlayWorld* world = Get()) return *world;
  SceneObject* object = SceneObject::Create(AppObjConst::GamePlayGoName);
  AppObjConst::Get().GamePlayGo = object;
  return object->Add<GamePlayWorld>();
}

bool GamePlayWorld::IsCovered() {
  return PlayerGameData::IsTableCovered();
}

void GamePlayWorld::ShuffleCards() {
  constexpr Vec3 kPlaces[] = {{3, -7}, {-1, -3}, {1, -3}, {3, -3}};
  const GamePlayWorld* table = Get();
  for (std::size_t i = 0; table && i < std::size(kPlaces); ++i) {
    for (CardEntity* card : table->foundations[i]->GetCards()) card->GetObject().SetLocalPosition(kPlaces[i]);
  }
}

GamePlayWorld::GamePlayWorld()
    : entitySystem(new EntitySystem(*this)),
      sceneObjectSystem(new SceneObjectSystem(*this)),
      shuffleSystem(new ShuffleSystem(*this)),
      inputSystem(new InputSystem(*this)),
      animateSystem(new AnimateSystem(*this)),
      findWaySystem(new FindWaySystem(*this)),
      undoSystem(new UndoSystem(*this)),
      saveSystem(new SaveSystem(*this)),
      hintSystem(new HintSystem(*this)),
      uiSystem(new UISystem(*this)),
      effects(new TableEffects(*this)),
      covers(new RewardCovers(*this)) {}

GamePlayWorld::~GamePlayWorld() = default;

// The first frame shows a table already.
void GamePlayWorld::OnCreated() {
  sceneObjectSystem->CreateBackground();
  entitySystem->CreateMaps();
  entitySystem->CreateCards();
  sceneObjectSystem->Fit();
  uiSystem->AddListeners();
  if constexpr (AppConst::IsDevelopmentBuild) Engine::Get().onKey.Add({this, &GamePlayWorld::OnKey});
}

void GamePlayWorld::OnStart() {
  saveSystem->StartRound();
}

void GamePlayWorld::OnUpdate() {
  sceneObjectSystem->Fit();
  inputSystem->PlayKept();
  saveSystem->deadEnd.Search();
  saveSystem->GoOn();
  hintSystem->PlayAwaited();
  // Below a dialog the coins stand still; beside what flies to the balance they would seem to hang.
  effects->SetCoinRain(PlayerGameData::Instance()->IsRocketActive(), !World::Get().isPickingEnabled);
  StepAutoHint();
}

void GamePlayWorld::OnKey(const DisplayEvent& event) {
  if (event.type != DisplayEvent::Type::KeyUp || Channel::CurrType() != ChannelType::LocalDebug) return;
  if (IsCovered()) return;  // it may be written into a dialog
  if (event.text == "Space") saveSystem->CollectAndWin();
  if (event.text == "L") saveSystem->DeclareLoss();
  if (event.text == "A") Raise(GamePlayMsg_Logic::GameControlUIEvent_BalloonRound);
}

bool GamePlayWorld::IsIdle() const {
  const bool isReady = round_ == RoundType::Peace || round_ == RoundType::FadeLight;
  return isReady && !inputSystem->IsDragging();
}

bool GamePlayWorld::MakeReady() {
  hintSystem->StopHint();
  animateSystem->Hurry();
  return IsIdle();
}

void GamePlayWorld::SetRoundType(RoundType round) {
  if (std::exchange(round_, round) != round) AwaitAutoHint();
}

void GamePlayWorld::AwaitAutoHint() {
  const PlayerGameData& data = *PlayerGameData::Instance();
  const bool mayNeedHelp = data.prefs->gamesTotal <= kGamesWithAutoHint && data.roundMoves >= 1;
  autoHintWaitTime_ = mayNeedHelp && round_ == RoundType::Peace ? 0 : -1;
}

void GamePlayWorld::StepAutoHint() {
  if (autoHintWaitTime_ < 0 || IsCovered()) return;
  autoHintWaitTime_ += Time::Get().delta;
  if (autoHintWaitTime_ < kAutoHintTime || !IsIdle()) return;
  autoHintWaitTime_ = -1;
  uiSystem->OnPlayHint();
}

}  // namespace velomir
