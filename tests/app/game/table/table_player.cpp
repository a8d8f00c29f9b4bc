#include "app/game/table/table_player.h"

#include <algorithm>
#include <sstream>

#include "app/base/events/round.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/shuffle_system.h"
#include "app/session/player_game_data.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/time/time.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

constexpr std::string_view kNote = "[Round]";
constexpr std::string_view kValues = "a23456789tjqk", kSuits = "cdhs";

}  // namespace

TablePlayer::TablePlayer(Vec2 display) {
  logSink_ = LogUtil::AddSink([this](LogLevel, std::string_view line) {
    if (const auto at = line.find(kNote); at != line.npos) record.append(line.substr(at)).append("\n");
  });
  Random::Seed(1);
  Display::SetSize(display);
  if (!CameraMgr::Instance()->mainCamera) CameraMgr::Instance()->Init();
  auto& hub = *UICtrlDispatcher::Instance();
  hub.AddListener(static_cast<std::uint32_t>(UICtrlMsg_Logic::UIEvent_GameSuceess),
                  {this, &TablePlayer::OnWin});
  hub.AddListener(static_cast<std::uint32_t>(UICtrlMsg_Logic::UIEvent_GameOver),
                  {this, &TablePlayer::OnLoss});
  world = &GamePlayWorld::Create();
  Engine::Get().Step(0);
}

void TablePlayer::Deal(std::uint32_t seed) {
  dice_.seed(seed);
  Random::Seed(seed);
  record.clear();
  hints.clear();
  isWon = isLost = false;
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
}

TablePlayer::~TablePlayer() {
  LogUtil::RemoveSink(logSink_);
  Globals::Clear();
}

CardEntity& TablePlayer::Card(const std::string& name) const {
  const auto value = kValues.find(name.at(name.size() - 2)), suit = kSuits.find(name.back());
  return *world->cardList.at(suit * 13 + value);
}

std::string TablePlayer::Names(const MapEntity& map) const {
  std::string names;
  for (const CardEntity* card : map.GetCards()) {
    if (!names.empty()) names += ' ';
    if (!card->isFront) names += '-';
    names += {kValues[card->cardID % 13], kSuits[card->cardID / 13]};
  }
  return names;
}

void TablePlayer::Lay(const std::string& table) {
  for (const auto& card : world->cardList) {
    card->isFront = false;
    card->SetMapEntity(*world->stock);
  }
  std::istringstream piles(table);
  for (std::string pile; std::getline(piles, pile, ';');) {
    std::istringstream words(pile);
    std::string map, name;
    words >> map;
    map.pop_back();
    while (words >> name) {
      CardEntity& card = Card(name);
      card.isFront = name.front() != '-';
      card.SetMapEntity(*world->GetObject().Find(map)->Get<MapEntity>());
    }
  }
  int room = 24;
  for (const auto& map : world->maps) room -= map->mapType == MapType::stockWaster ? map->GetCount() : 0;
  for (int column = 6; world->stock->GetCount() > room; --column) {
    MapEntity& map = *world->displays[column];
    while (world->stock->GetCount() > room && map.GetCount() < 18) {
      CardEntity& hidden = world->stock->GetCard(0);
      hidden.SetMapEntity(map);
      hidden.GetObject().SetAsFirstSibling();
    }
    map.TopCard()->isFront = true;
  }
  for (const auto& card : world->cardList) card->RefreshSprite();
  for (const auto& map : world->maps) map->SettleCards(0);
}

Vec2 TablePlayer::ToDisplay(Vec3 place) const {
  return CameraMgr::Instance()->mainCamera->WorldToDisplay(place);
}

// Of a card with others on it, only the upper edge can be touched.
Vec2 TablePlayer::GetTouch(const CardEntity& card) const {
  const float up = card.IsTop() ? 0 : FightConst::CARD_HEIGHT / 2 - 0.1f;
  return ToDisplay(card.GetObject().GetPosition() + Vec3(0, up));
}

void TablePlayer::Tap(const CardEntity& card) {
  const Vec2 point = GetTouch(card);
  PointerSystem::Get().Press(0, point);
  PointerSystem::Get().Release(0, point);
}

void TablePlayer::TapStock() {
  const Vec2 point = ToDisplay(world->stock->GetObject().GetPosition());
  PointerSystem::Get().Press(0, point);
  PointerSystem::Get().Release(0, point);
}

void TablePlayer::DragTo(const CardEntity& card, Vec3 place) {
  PointerSystem& pointers = PointerSystem::Get();
  const Vec2 from = GetTouch(card);
  const Vec2 way = ToDisplay(place) - ToDisplay(card.GetObject().GetPosition());
  pointers.Press(0, from);
  for (int i = 1; i <= 4; ++i) pointers.Move(0, from + way * (i / 4.f));
  pointers.Release(0, from + way);
}

void TablePlayer::Drag(const CardEntity& card, const MapEntity& to) {
  DragTo(card, to.GetObject().GetPosition() + to.GetNextSlot());
}

bool TablePlayer::Wait(float step) {
  constexpr float kLongest = 12;
  // What was kept for later begins one frame after the table is ready.
  int readyFrames = 0;
  for (float waited = 0; waited < kLongest; waited += step) {
    readyFrames = world->IsIdle() && Tween::Count() == 0 ? readyFrames + 1 : 0;
    if (IsOver() || readyFrames == 2) return true;
    Engine::Get().Step(step);
  }
  return false;
}

// --- The random player

std::string TablePlayer::PlayRound() {
  const SaveSystem& saves = *world->saveSystem;
  for (steps = 0; steps < kMostSteps && !IsOver(); ++steps) {
    if (!Wait()) return "the table is stuck";
    if (IsOver()) break;
    if (std::string fault = FindFault(); !fault.empty()) return fault;
    const SaveStepModel before = saves.TakeModel();
    const int stepsBefore = saves.GetStepCount();
    PlayOn();
    if (steps % 10 != 0) {
      // Now and then the next step comes while cards still fly.
      Engine::Get().Step(0.05f);
      if (Draw(3) == 0 && !IsOver()) PlayOn();
      continue;
    }
    if (!Wait()) return "the table is stuck";
    if (IsOver() || saves.GetStepCount() <= stepsBefore) continue;
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
    if (!Wait()) return "the undo doesn't end";
    if (saves.TakeModel() != before) return "the undo leads elsewhere";
  }
  return {};
}

void TablePlayer::PlayOn() {
  if (Draw(100) < 4) return PlayAnything();
  if (!PlaySensibly()) TapStock();
}

void TablePlayer::FollowHint() {
  Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
  const auto isShown = [&] { return world->GetRoundType() == RoundType::FadeLight; };
  for (int frames = 0; !isShown() && !IsOver() && frames < 60; ++frames) Engine::Get().Step(1 / 60.f);
  if (!isShown()) return;
  const auto shown = std::find_if(world->cardList.begin(), world->cardList.end(), [&](const auto& card) {
    return world->hintSystem->GetShown(*card).card == card;
  });
  if (shown == world->cardList.end()) return TapStock();
  const HintInformation hint = world->hintSystem->GetShown(**shown);
  const bool isSearchedFor = world->saveSystem->deadEnd.GetWayOut() != nullptr;
  const CardEntity& card = **shown;
  const MapEntity& from = card.GetMapEntity();
  const bool turnsUp = card.GetIndex() > 0 && !from.GetCard(card.GetIndex() - 1).isFront;
  hints.push_back({&card, &from, hint.destParent.Get(), isSearchedFor, turnsUp});
  Tap(**shown);
  movedAt_ = Time::Get().now;
}

void TablePlayer::PlayUntilStuck() {
  const auto countPass = [this] { return world->stock->GetCount() + world->stockWaster->GetCount() + 1; };
  for (int idleTaps = 0; idleTaps <= countPass() && Wait(1 / 60.f) && !IsOver();) {
    const auto moves = world->hintSystem->BuildHints(HintType::hint);
    const bool isUseful = !moves.empty() && moves.front().isUseful;
    idleTaps = isUseful ? 0 : idleTaps + 1;
    isUseful ? Drag(*moves.front().card, *moves.front().destParent) : TapStock();
  }
}

std::optional<double> TablePlayer::FollowHints() {
  movedAt_ = Time::Get().now;
  for (int hints = 0; hints < 1000; ++hints) {
    if (!Wait(1 / 60.f)) return {};
    if (IsOver()) return Time::Get().now - movedAt_;
    FollowHint();
  }
  return {};
}

bool TablePlayer::PlaySensibly() {
  auto moves = world->hintSystem->BuildHints(HintType::hint);
  // The first ones are the useful ones.
  if (moves.empty() || Draw(100) < 15) return false;
  const HintInformation& move = moves[Draw(100) < 80 ? 0 : Draw(static_cast<int>(moves.size()))];
  Draw(3) == 0 ? Drag(*move.card, *move.destParent) : Tap(*move.card);
  return true;
}

void TablePlayer::PlayAnything() {
  const CardEntity& card = *world->cardList[Draw(52)];
  switch (Draw(6)) {
    case 0:
      return Tap(card);
    case 1:
      return Drag(card, *world->maps[Draw(13)]);
    case 2:
      return DragTo(card, {static_cast<float>(Draw(7)) - 3, static_cast<float>(Draw(12)) - 6});
    case 3:
      return Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
    case 4:
      return Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
    default:
      return Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  }
}

// --- Rounds that are played again

bool TablePlayer::Replay(const std::string& record) {
  std::istringstream lines(record);
  for (std::string line; std::getline(lines, line);) {
    const auto at = line.find(kNote);
    if (at != line.npos && !(ReplayStep(line.substr(at + kNote.size())) && Wait())) return false;
  }
  return true;
}

bool TablePlayer::ReplayStep(const std::string& line) {
  std::istringstream words(line);
  std::string step, map;
  int card = 0;
  words >> step;
  if (step == "deal") return ReplayDeal(words), true;
  if (step == "move") return words >> card >> map && ReplayMove(*world->cardList.at(card), map);
  const int before = world->saveSystem->GetStepCount();
  if (step == "turn") TapStock();
  if (step == "undo") Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
  if (step == "wand") Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  return world->saveSystem->GetStepCount() != before;
}

bool TablePlayer::ReplayMove(const CardEntity& card, const std::string& map) {
  const SceneObject* to = world->GetObject().Find(map);
  if (!to) return false;
  Drag(card, *to->Get<MapEntity>());
  return &card.GetMapEntity().GetObject() == to;
}

void TablePlayer::ReplayDeal(std::istream& numbers) {
  int draw = 0;
  numbers >> draw;
  Deck deck;
  for (CardId& card : deck) {
    int id = 0;
    numbers >> id;
    card = id;
  }
  PlayerGameData::Instance()->gameMode = draw == 3 ? GameMode::ThirCards : GameMode::Common;
  world->shuffleSystem->nextDeck = deck;
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
}

// --- What has to hold

namespace {

std::string FindFault(const MapEntity& map) {
  const std::vector<Vec3> slots = map.GetSlots();
  for (int i = 0; i < map.GetCount(); ++i) {
    const CardEntity& card = map.GetCard(i);
    const SceneObject& object = card.GetObject();
    const CardEntity* below = i > 0 ? &map.GetCard(i - 1) : nullptr;
    const int step = below ? card.cardID - below->cardID : 0;
    const auto isFault = [&]() -> const char* {
      if ((object.GetLocalPosition() - slots[i]).Length() > 0.001f) return "isn't at its place";
      if (object.GetLocalScale() != Vec3(1, 1, 1) || object.GetLocalRotation() != Vec3())
        return "isn't at rest";
      if (card.GetRenderer().sortingOrder != i + 1) return "is drawn out of order";
      switch (map.mapType) {
        case MapType::stock:
          return card.isFront ? "lies face up" : nullptr;
        case MapType::stockWaster:
          return card.isFront ? nullptr : "lies face down";
        case MapType::foundation:
          return (below ? step == 1 && below->cardColor == card.cardColor : card.cardValue == CardValue::Ace)
                     ? nullptr
                     : "doesn't belong on the foundation";
        case MapType::display: {
          if (!below || !below->isFront) return nullptr;
          const int lower = static_cast<int>(below->cardValue) - static_cast<int>(card.cardValue);
          return card.isFront && lower == 1 && below->isRed != card.isRed ? nullptr
                                                                          : "doesn't fit its column";
        }
      }
      return nullptr;
    };
    if (const char* fault = isFault()) {
      return "card " + std::to_string(card.cardID) + " in " + map.GetObject().name + " " + fault;
    }
  }
  return {};
}

}  // namespace

std::string TablePlayer::FindFault() const {
  std::vector<bool> seen(52);
  int count = 0;
  for (const auto& map : world->maps) {
    for (const CardEntity* card : map->GetCards()) {
      if (seen[card->cardID]) return "a card lies twice";
      seen[card->cardID] = true;
      ++count;
    }
    if (std::string fault = velomir::FindFault(*map); !fault.empty()) return fault;
  }
  for (const auto& column : world->displays) {
    const CardEntity* top = column->TopCard();
    if (top && !top->isFront) return "a column's top card lies face down";
  }
  return count == 52 ? "" : std::to_string(count) + " cards";
}

}  // namespace velomir
