#include "app/game/table/entity_system.h"

#include "app/config/item_tables.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/stock_entity.h"
#include "app/session/player_game_data.h"

namespace velomir {
namespace {

constexpr const char* kMapNames[] = {"stock", "stockWaster", "foundation", "display"};
constexpr float kTopRow = -1, kColumns = -2.8f;

}  // namespace

template<class Map>
Map& EntitySystem::CreateMap(MapType mapType, int sibling, Vec3 place) {
  const std::string name = kMapNames[static_cast<int>(mapType)] + std::to_string(sibling);
  SceneObject* object = SceneObject::Create(name, &world.GetObject());
  object->SetLocalPosition(place);
  Map& map = object->Add<Map>(mapType, sibling);
  world.maps.push_back(&map);
  return map;
}

void EntitySystem::CreateMaps() {
  world.stock = &CreateMap<StockEntity>(MapType::stock, 0, {6, kTopRow});
  world.stock->GetObject().Add<BoxCollider>(Vec2{FightConst::CARD_WIDTH, FightConst::CARD_HEIGHT} *
                                            kPixelsPerUnit);
  world.stockWaster = &CreateMap<StockWasterEntity>(MapType::stockWaster, 0, {5, kTopRow});
  for (int s = 0; s < FightConst::CARDS_COLORS; ++s) {
    world.foundations.push_back(
        &CreateMap<FoundationEntity>(MapType::foundation, s, {static_cast<float>(s), kTopRow}));
  }
  for (int s = 0; s < FightConst::NUMBER_OF_DISPLAY; ++s) {
    world.displays.push_back(
        &CreateMap<DisplayEntity>(MapType::display, s, {static_cast<float>(s), kColumns}));
  }
}

void EntitySystem::CreateCards() {
  for (int id = 0; id < FightConst::CARDS_IN_DECK; ++id) {
    SceneObject* object = SceneObject::Create("card", &world.stock->GetObject());
    world.cardList.push_back(&object->Add<CardEntity>(id));
  }
  ResetCardsInfor();
}

void EntitySystem::ResetCardsInfor() {
  const Preferences& prefs = *PlayerGameData::Instance()->prefs;
  for (const auto& card : world.cardList) {
    card->isFront = false;
    card->cover.clear();
    card->SwitchSkinFront(GetDrawnLevel(prefs.currentSkinFront));
    card->SwitchSkinBack(GetDrawnLevel(prefs.currentSkinBack));
  }
}

}  // namespace velomir
