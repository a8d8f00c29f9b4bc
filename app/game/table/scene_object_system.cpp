#include "app/game/table/scene_object_system.h"

#include <algorithm>

#include "app/config/item_tables.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/input_system.h"
#include "app/session/player_game_data.h"
#include "framework/ui/camera_mgr.h"
#include "framework/ui/screen_const.h"

namespace velomir {
namespace {

constexpr int kBehindAll = -1000;
constexpr float kTableLeft = -3;
constexpr float kTableTop = 4.93f;  // on the display of the design
constexpr float kColumnsBelowTop = 2.8f;
constexpr float kControlsHeight = 2.8f;  // from the lower edge of the display

}  // namespace

void SceneObjectSystem::CreateBackground() {
  background_ = SceneObject::Create("background", &world.GetObject());
  background_->Add<SpriteRenderer>().sortingOrder = kBehindAll;
  SwitchBackground(PlayerGameData::Instance()->prefs->currentSkinBg);
}

void SceneObjectSystem::SwitchBackground(int skin) {
  background_->Get<SpriteRenderer>()->SetPicture(GetBackgroundPicture(skin));
  FitBackground();
}

void SceneObjectSystem::FitBackground() {
  const Vec2 half = CameraMgr::Instance()->mainCamera->GetHalfSize();
  const Vec2 size = background_->Get<SpriteRenderer>()->GetSize() * (1 / kPixelsPerUnit);
  background_->SetPosition({0, 0, 11});
  background_->SetLocalScale(std::max({1.f, 2 * half.x / size.x, 2 * half.y / size.y}));
}

void SceneObjectSystem::Fit() {
  const Vec2 display = Display::GetSize();
  if (std::exchange(fittedTo_, display) == display) return;
  const Camera& camera = *CameraMgr::Instance()->mainCamera;
  camera.GetObject().SetPosition({});
  const Vec2 half = camera.GetHalfSize();
  const float unit = display.y / (2 * half.y);
  const Rect safe = Display::GetSafeArea();

  const float taller = std::max(1.f, ScreenConst::CurrAspectRatio() / ScreenConst::StandardAspectRatio);
  const float highest = half.y - safe.y / unit - (ScreenConst::OrthographicSize_1280H - kTableTop);
  const float top = std::min(kTableTop * taller, highest);
  world.GetObject().SetPosition({kTableLeft, top, 1});

  const float lowest =
      kControlsHeight + (display.y - safe.Bottom()) / unit + FightConst::CARD_HEIGHT / 2 - half.y;
  world.inputSystem->Reset();
  for (const auto& column : world.displays) column->room = top - kColumnsBelowTop - lowest;
  for (const auto& map : world.maps) map->SettleCards();  // one of them may have been in the player's hand
  FitBackground();
}

}  // namespace velomir
